#pragma once
// Follows menus that are being read after their page was closed, so that nobody has to wait there.
#include "core/providers.h"
#include "features/menu/menu_scan.h"
#include <QTimer>
#include <map>

class ScanNews : public QObject, public std::enable_shared_from_this<ScanNews> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<ScanNews> build(Providers &providers) { return std::make_shared<ScanNews>(providers.session()); }
    explicit ScanNews(std::shared_ptr<SessionMark> session);

    void follow(const QString &scanId, MenuScans scans);
    void forget(const QString &scanId);      // somebody looks at it again

signals:
    void ended(const QString &restaurantId, const QString &scanId, bool isRead);

private:
    static Task<> look(std::shared_ptr<ScanNews> self);

    std::shared_ptr<SessionMark> m_session;
    std::map<QString, MenuScans> m_followed; // by scan
    QTimer m_timer;
    bool m_looks = false;
};
