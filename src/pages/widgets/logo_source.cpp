/*
 * Turns a logo's key into a data URL that QML can show; a key set before start() is only
 * remembered, and start() then loads it.
 */
#include "pages/widgets/logo_source.h"
#include "core/widgets/qml_type.h"
#include "features/printing/logo_store.h"

void LogoSource::start()
{
    m_started = true;
    setKey(m_key);
}

void LogoSource::setKey(const QString &key)
{
    m_key = key;
    if (key.isEmpty())
        show({});
    else if (m_started)
        launch(load(this, key));
}

Task<> LogoSource::load(QPointer<LogoSource> self, QString key)
{
    const auto logos = self->providers().get<LogoStore>();
    const QByteArray picture = co_await logos->bytes(self->m_restaurantId, key);
    // The key may have changed during the wait; a late picture of the former one must not replace
    // the current logo.
    if (self && self->m_key == key)
        self->show(picture.isEmpty() ? QString() : "data:;base64," + QString::fromLatin1(picture.toBase64()));
}

void LogoSource::show(const QString &url)
{
    m_url = url;
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", LogoSource)
#include "moc_logo_source.cpp"
