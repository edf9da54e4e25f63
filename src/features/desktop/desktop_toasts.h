#pragma once
// Tells people of events while they are not looking at the till.
#include "features/desktop/desktop_shell.h"
#include "platform/notifications.h"

class DesktopToasts : public QObject {
    Q_OBJECT
public:
    DesktopToasts(std::shared_ptr<Notifications> desktop, std::shared_ptr<DesktopShell> shell);
    static std::shared_ptr<DesktopToasts> build(Providers &providers);

    void show(const QString &title, const QString &body);   // only when nobody looks at the window
    void showAlways(int id, const QString &title, const QString &body, const QString &payload);
    void cancel(int id);

signals:
    void tapped(const QString &payload);   // the window has come forward

private:
    std::shared_ptr<Notifications> m_desktop;
    std::shared_ptr<DesktopShell> m_shell;
    std::map<int, QString> m_payloads;
    int m_count = 0;
};
