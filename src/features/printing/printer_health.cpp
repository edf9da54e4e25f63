/*
 * Keeps a map from printer id to problem text that is fed from two sides. A full check replaces
 * the whole map, while a finished job changes the entry of one printer. Both arrive as signals of
 * the shared PrintService and end in show(), which tells listeners only of real changes.
 */
#include "features/printing/printer_health.h"
#include "core/async/async.h"
#include "core/minutes.h"
#include <QGuiApplication>

std::shared_ptr<PrinterHealth> PrinterHealth::watch(Providers &providers, const QString &restaurantId)
{
    const std::shared_ptr<PrinterHealth> health(new PrinterHealth(providers.get<PrintService>(), restaurantId));
    // Holds a plain pointer, because a shared one kept in these connections would keep the object
    // alive for good. The object is also the context of both connections, so they end with it.
    const auto check = [health = health.get()] { launch("Printers can't be looked at", health->check()); };
    connect(providers.get<Minutes>().get(), &Minutes::passed, health.get(), check);
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, health.get(), [check](Qt::ApplicationState state) {
        if (state == Qt::ApplicationActive)
            check();
    });
    check();
    return health;
}

PrinterHealth::PrinterHealth(std::shared_ptr<PrintService> service, QString restaurantId)
    : m_service(std::move(service)), m_restaurantId(std::move(restaurantId))
{
    connect(m_service.get(), &PrintService::finished, this, &PrinterHealth::follow);
    connect(m_service.get(), &PrintService::checked, this, &PrinterHealth::take);
}

Task<> PrinterHealth::check()
{
    // The look gets its own share in the object, so letting go of the last outside pointer doesn't
    // destroy it in the middle of a wait.
    co_await m_look.join(&PrinterHealth::look, shared_from_this());
}

Task<> PrinterHealth::look(std::shared_ptr<PrinterHealth> self)
{
    co_await self->m_service->check(self->m_restaurantId);
}

void PrinterHealth::take(const QString &restaurantId, const PrinterCheck &found)
{
    if (restaurantId != m_restaurantId)
        return;
    m_known = found.ids;
    show(found.problems);
}

void PrinterHealth::follow(const QString &printerId, const std::optional<QString> &problem)
{
    // The signal names no restaurant, so the ids of the last check decide. Until that check has
    // come, the set is empty and jobs are passed over.
    if (!m_known.contains(printerId))
        return;
    QMap<QString, QString> problems = m_problems;
    if (problem)
        problems[printerId] = *problem;
    else
        problems.remove(printerId);
    show(problems);
}

void PrinterHealth::show(QMap<QString, QString> problems)
{
    // std::exchange() returns the old map, and the new one is copied in, so it is still whole for
    // the comparison.
    if (std::exchange(m_problems, problems) != problems)
        emit changed();
}

#include "moc_printer_health.cpp"
