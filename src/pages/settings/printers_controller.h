#pragma once
// The printers that this device prints on: what each is for, what is wrong with it, and how it is set up.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/money_models.h"
#include "features/menu/menu_models.h"
#include "features/printing/print_stations.h"
#include "features/printing/printer_health.h"
#include "pages/forms/restaurant_page.h"
#include <QSet>
#include <QtQml/qqmlregistration.h>

struct PrinterRow {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString icon MEMBER icon FINAL)
    Q_PROPERTY(QString details MEMBER details FINAL)     // how it is reached, its paper
    Q_PROPERTY(QString stations MEMBER stations FINAL)   // whose KOTs it prints
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString problem MEMBER problem FINAL)
    Q_PROPERTY(QStringList kots MEMBER kots FINAL)       // by name: the stations whose KOTs come out there
    Q_PROPERTY(QString rest MEMBER rest FINAL)           // that it takes besides
    Q_PROPERTY(bool testing MEMBER testing FINAL)
    Q_PROPERTY(QVariant tested MEMBER tested FINAL)      // whether the last test was sent, if there was one
public:
    QString id = {}, name = {}, icon = {}, details = {}, stations = {}, note = {}, problem = {};
    QStringList kots = {};
    QString rest = {};
    bool testing = false;
    QVariant tested = {};
    const QString &key() const { return id; }
    bool operator==(const PrinterRow &) const = default;
};

class PrinterRows : public RowList<PrinterRow> {
public:
    QVariant data(const QModelIndex &index, int) const override { return QVariant::fromValue(rows()[size_t(index.row())]); }
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "printer"}}; }
};

class PrintersController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isShown READ isShown WRITE setShown NOTIFY changed FINAL)        // printers are looked at only then
    Q_PROPERTY(bool ready READ ready NOTIFY changed FINAL)
    Q_PROPERTY(QString warning READ warning NOTIFY changed FINAL)                    // of KOTs that would not print
    Q_PROPERTY(QAbstractItemModel *billPrinters READ billPrinters CONSTANT FINAL)    // one row each, as "printer"
    Q_PROPERTY(QAbstractItemModel *kotPrinters READ kotPrinters CONSTANT FINAL)
    Q_PROPERTY(QString billPrinter READ billPrinter NOTIFY changed FINAL)            // its name; empty: none
    Q_PROPERTY(bool choosesStations READ choosesStations NOTIFY changed FINAL)       // there are several
    Q_PROPERTY(bool hasKotPrinter READ hasKotPrinter NOTIFY changed FINAL)
    Q_PROPERTY(bool choosesUpi READ choosesUpi NOTIFY changed FINAL)                 // this person
    Q_PROPERTY(QVariant upiAccounts READ upiAccounts NOTIFY changed FINAL)           // value, text; the first stands for none
    Q_PROPERTY(QString upiAccount READ upiAccount NOTIFY changed FINAL)              // that bills ask to pay into
    Q_PROPERTY(bool hasStationsPage READ hasStationsPage CONSTANT FINAL)
    Q_PROPERTY(QString stations READ stations NOTIFY changed FINAL)                  // which devices print for others
public:
    using RestaurantPage::RestaurantPage;

    bool isShown() const { return m_isShown; }
    void setShown(bool shown);
    bool ready() const { return m_printers.isReady() && m_menu.isReady(); }
    QString warning() const;
    QAbstractItemModel *billPrinters() { return &m_billPrinters; }
    QAbstractItemModel *kotPrinters() { return &m_kotPrinters; }
    QString billPrinter() const { return m_billPrinters.rows().empty() ? QString() : m_billPrinters.rows().front().name; }
    bool choosesStations() const { return m_menu->stations.size() > 1; }
    bool hasKotPrinter() const { return !m_kotPrinters.rows().empty(); }
    bool choosesUpi() const { return can("settings"); }
    QVariantList upiAccounts() const;
    QString upiAccount() const;
    bool hasStationsPage() const;
    QString stations() const;

    Q_INVOKABLE void addBillPrinter();                   // or changes the one there is
    Q_INVOKABLE void addKotPrinter();
    Q_INVOKABLE void edit(const QString &printerId);
    Q_INVOKABLE void chooseStations(const QString &printerId);
    Q_INVOKABLE void test(const QString &printerId);
    Q_INVOKABLE void remove(const QString &printerId);
    Q_INVOKABLE void payInto(const QString &accountId);

protected:
    void start() override;

private:
    QList<MoneyAccount> upiChoices() const;
    std::optional<PrinterConfig> printerOf(const QString &id) const;
    void update() override;
    void watchHealth();
    static Task<> ask(QPointer<PrintersController> self, std::optional<PrinterConfig> printer, PrinterRole role);
    static Task<> print(QPointer<PrintersController> self, PrinterConfig printer);
    static Task<> askToRemove(QPointer<PrintersController> self, PrinterConfig printer);
    static Task<> findDevice(QPointer<PrintersController> self);

    Shown<Printers> m_printers;
    Printers m_watched;                                  // whose health is known
    Shown<Menu> m_menu;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<PrintStationList> m_stations;
    std::shared_ptr<PrinterHealth> m_health;
    PrinterRows m_billPrinters, m_kotPrinters;
    QSet<QString> m_testing;                             // printers
    QHash<QString, bool> m_tested;                       // whether that was sent, by printer
    QString m_deviceId;
    bool m_isShown = false;
};
