/*
 * Polls the followed scans every 5 seconds and reports each one that ends through ended(). The
 * timer runs only while something is followed, and m_looks keeps a slow round from overlapping the
 * next.
 */
#include "pages/menu_import/scan_news.h"
#include "core/async/async.h"
#include "core/network/api_client.h"
#include <QScopeGuard>

ScanNews::ScanNews(std::shared_ptr<SessionMark> session) : m_session(std::move(session))
{
    m_timer.setInterval(5000);
    m_timer.callOnTimeout(this, [this] {
        if (!m_looks)
            launch("menu scan", look(shared_from_this()));
    });
}

void ScanNews::follow(const QString &scanId, MenuScans scans)
{
    m_followed.insert_or_assign(scanId, std::move(scans));
    m_timer.start();
}

void ScanNews::forget(const QString &scanId)
{
    m_followed.erase(scanId);
    if (m_followed.empty())
        m_timer.stop();
}

Task<> ScanNews::look(std::shared_ptr<ScanNews> self)
{
    self->m_looks = true;
    const auto free = qScopeGuard([self] { self->m_looks = false; });
    // A copy is walked because follow() and forget() may change the map during the co_await; the
    // contains() test below then skips scans dropped meanwhile.
    const auto followed = self->m_followed;
    for (const auto &[id, scans] : followed) {
        std::optional<MenuScan> scan;
        bool isGone = false;
        try {
            scan = co_await menuScan(scans, id);
        } catch (const ApiException &answer) {
            isGone = answer.isFinal();
        } catch (const std::exception &) {            // the next one may get through
        }
        self->m_session->check();
        if (!self->m_followed.contains(id) || (!isGone && (!scan || scan->isWorking())))
            continue;
        self->forget(id);
        // A scan that is closed or finally refused is forgotten without a signal; a failed one is
        // reported with isRead false.
        if (scan && scan->status != ScanStatus::Closed)
            emit self->ended(scans.restaurantId, id, scan->status == ScanStatus::Done);
    }
}

#include "moc_scan_news.cpp"
