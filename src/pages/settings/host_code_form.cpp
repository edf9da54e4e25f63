/*
 * Takes the code of a host as typed or pasted text, or from a scanned or saved picture, and
 * answers with the trimmed code. Typed text passes through problem() and found() before submit()
 * accepts it; scanned text goes through take(). The join form asks the host once at its start and
 * answers with what comes back.
 */
#include "pages/settings/host_code_form.h"
#include "core/widgets/qml_type.h"
#include "pages/camera/pick_qr_picture.h"
#include "pages/dialogs/dialogs.h"
#include <QClipboard>
#include <QGuiApplication>

void HostCodeForm::setText(const QString &text)
{
    m_text = text;
    emit changed();
}

QString HostCodeForm::problem() const
{
    // An empty field is not an error yet, so nothing is complained about.
    if (m_text.trimmed().isEmpty())
        return {};
    const auto pairing = LanPairing::decode(m_text);
    if (!pairing)
        return QStringLiteral("That is not a Tillora host code");
    return pairing->restaurantId == m_restaurantId ? QString() : QStringLiteral("That host is for another restaurant");
}

QString HostCodeForm::found() const
{
    const auto pairing = LanPairing::decode(m_text);
    return pairing && problem().isEmpty() ? "Host found: " + pairing->host : QString();
}

void HostCodeForm::paste()
{
    const QString text = QGuiApplication::clipboard()->text().trimmed();
    if (text.isEmpty())
        showToast(this, QStringLiteral("Nothing copied yet"));
    else
        setText(text);
}

void HostCodeForm::submit()
{
    // found() is empty for an unreadable code and for another restaurant's, so neither is
    // submitted.
    if (!found().isEmpty())
        emit answered(m_text.trimmed());
}

bool HostCodeForm::take(const QString &scanned)
{
    // Answers only once, though a code may be scanned repeatedly. Later calls return true without
    // a second answer.
    if (!m_isTaken && LanPairing::decode(scanned)) {
        m_isTaken = true;
        emit answered(scanned.trimmed());
    }
    return m_isTaken;
}

void HostCodeForm::openPicture()
{
    launch(readPicture(this));
}

Task<> HostCodeForm::readPicture(QPointer<HostCodeForm> self)
{
    const std::optional<QString> text = co_await pickQrPicture(self);
    // No value ends this quietly; an empty text means a picture without a code and is told below.
    if (!self || !text)
        co_return;
    if (text->isEmpty())
        showToast(self, QStringLiteral("No QR code found in that picture."), ToastKind::Error);
    else if (!self->take(*text))
        showToast(self, QStringLiteral("That is not a Tillora host code."), ToastKind::Error);
}

void JoinForm::start()
{
    // The coroutine gets its own copies of the controller and the host, so the request does not
    // depend on the form.
    launch(ask(this, m_lan, m_host));
}

Task<> JoinForm::ask(QPointer<JoinForm> self, std::shared_ptr<LanController> lan, LanAdvert host)
{
    const JoinAnswer answer = co_await lan->join(host);
    if (self)
        emit self->answered(QVariant::fromValue(answer));
}

TILLORA_QML_TYPE("Tillora.Pages", HostCodeForm)
TILLORA_QML_TYPE("Tillora.Pages", JoinForm)
#include "moc_host_code_form.cpp"
