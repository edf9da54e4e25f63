#pragma once
// The printers of this device, and those that it used last. Nobody else gets them.
#include "core/db/session_database.h"
#include "features/printing/printer_config.h"

Printers storedPrinters(Tx &tx, const QString &restaurantId);
void storePrinters(Tx &tx, const QString &restaurantId, const Printers &printers);

std::shared_ptr<Live<Printers>> printersProvider(Providers &providers, const QString &restaurantId);

QStringList recentPrinters(Tx &tx);                   // their device keys, the last used first
void rememberPrinter(Tx &tx, const PrinterConfig &used);

// Which KOTs the Master printer has listed lately: it hears of what changes on them, too.
bool isOnMasterKot(Tx &tx, const QString &restaurantId, qint64 kotNo, qint64 now);   // seconds
void rememberMasterKot(Tx &tx, const QString &restaurantId, qint64 kotNo, qint64 now);

class PrinterStore {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<PrinterStore> build(Providers &providers) { return std::make_shared<PrinterStore>(providers.get<SessionDatabase>()); }
    explicit PrinterStore(std::shared_ptr<SessionDatabase> database) : m_database(std::move(database)) {}

    Task<Printers> load(QString restaurantId);
    Task<> save(QString restaurantId, Printers printers);
    Task<QStringList> recent();
    Task<> markUsed(PrinterConfig printer);
    Task<bool> hasMasterKot(QString restaurantId, qint64 kotNo, qint64 now);
    Task<> markMasterKot(QString restaurantId, qint64 kotNo, qint64 now);

private:
    std::shared_ptr<SessionDatabase> m_database;
};
