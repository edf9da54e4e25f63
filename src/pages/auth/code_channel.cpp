/*
 * Asks by which way a code goes to a phone and holds the text message back for five seconds: the
 * timer counts m_wait from 5 down to 0, and takeSms answers only at 0.
 */
#include "pages/auth/code_channel.h"
#include "core/widgets/qml_type.h"

Task<std::optional<OtpChannel>> askForChannel(const QObject *page, QString phone)
{
    const auto channel = co_await askForm<int>(page, "CodeChannelDialog", new CodeChannelForm(phone));
    co_return channel ? std::optional(OtpChannel(*channel)) : std::nullopt;
}

QString sendingBy(OtpChannel channel)
{
    return channel == OtpChannel::Whatsapp ? QStringLiteral("Sending on WhatsApp…") : QStringLiteral("Sending code…");
}

CodeChannelForm::CodeChannelForm(const QString &phone) : m_phone(phone)
{
    m_second.setInterval(1000);
    connect(&m_second, &QTimer::timeout, this, [this] {
        // Stopping at 0 keeps m_wait from going negative, where takeSms would refuse for good.
        if (--m_wait == 0)
            m_second.stop();
        emit changed();
    });
}

void CodeChannelForm::takeSms()
{
    if (m_wait == 0)
        emit answered(int(OtpChannel::Sms));
}

TILLORA_QML_TYPE("Tillora.Pages", CodeChannelForm)
#include "moc_code_channel.cpp"
