/*
 * Sends desktop notifications through Notifications, passing over the casual ones while the window
 * has attention. A tap brings the window forward, then emits the payload that showAlways() kept
 * under that id.
 */
#include "features/desktop/desktop_toasts.h"
#include "core/providers.h"

static constexpr int firstId = 100000, ids = 1000;   // never those that callers of showAlways choose

DesktopToasts::DesktopToasts(std::shared_ptr<Notifications> desktop, std::shared_ptr<DesktopShell> shell)
    : m_desktop(std::move(desktop)), m_shell(std::move(shell))
{
    connect(m_desktop.get(), &Notifications::tapped, this, [this](int id) {
        m_shell->comeForward();
        // Toasts from show() have no payload, so tapping one only brings the window forward.
        if (const auto payload = m_payloads.find(id); payload != m_payloads.end())
            emit tapped(payload->second);
    });
}

std::shared_ptr<DesktopToasts> DesktopToasts::build(Providers &providers)
{
    return std::make_shared<DesktopToasts>(providers.get<Notifications>(), providers.get<DesktopShell>());
}

void DesktopToasts::show(const QString &title, const QString &body)
{
    if (!m_shell->isLookedAt())
        m_desktop->show(firstId + m_count++ % ids, title, body);
}

void DesktopToasts::showAlways(int id, const QString &title, const QString &body, const QString &payload)
{
    m_payloads[id] = payload;
    m_desktop->show(id, title, body);
}

void DesktopToasts::cancel(int id)
{
    m_payloads.erase(id);
    m_desktop->cancel(id);
}

#include "moc_desktop_toasts.cpp"
