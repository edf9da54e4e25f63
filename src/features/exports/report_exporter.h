#pragma once
// Makes the file that somebody has asked for. What isn't on this device is fetched first; then all of it is read in one
// transaction, and written on a worker while the counter sells.
//
//     const auto step = [page](int fetched, int toFetch) { return page && page->showFetched(fetched, toFetch); };
//     const std::optional<ExportFile> file = co_await providers.get<ReportExporter>()->make(wish, step);
//     if (page && file)
//         shareFile(page, file->bytes, file->name);
#include "core/async/task.h"
#include "features/exports/export_data.h"

class AppDatabase;
class OrdersRepository;
class Providers;
class RestaurantDataRepository;

struct ExportFile {
    QString name;                            // of the file, with its ending
    QByteArray bytes;
    QStringList notes;                       // sentences on what it lacks, to be shown once it is saved. It says them itself where it can
};

// Hears how many days have been fetched of those that had to be, and says whether to go on: no once the page was left.
using ExportStep = std::function<bool(int fetched, int toFetch)>;

class ReportExporter : public std::enable_shared_from_this<ReportExporter> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<ReportExporter> build(Providers &providers);
    ReportExporter(std::shared_ptr<AppDatabase> database, std::shared_ptr<OrdersRepository> orders, std::shared_ptr<RestaurantDataRepository> data, Clock clock,
                   QString site);

    // Nothing when the period has no bills for it, or `step` said no. Throws what went wrong: then there is no file at all.
    Task<std::optional<ExportFile>> make(ExportWish wish, ExportStep step);

private:
    Task<QStringList> fetchExpenses(ExportWish wish);
    Task<> addLedger(std::shared_ptr<ExportData> data, ExportWish wish);
    Task<QList<MoneyTxn>> ledgerOf(QString restaurantId, QString accountId, qint64 from);

    std::shared_ptr<AppDatabase> m_database;
    std::shared_ptr<OrdersRepository> m_orders;
    std::shared_ptr<RestaurantDataRepository> m_data;
    Clock m_clock;
    QString m_site;                          // our own, for those who see the file
};
