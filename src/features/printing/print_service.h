#pragma once
// Prints on this device: picks the printers of the restaurant, has the slips laid out and tells how it went. Nothing that goes
// wrong is thrown: it comes back as texts for people.
#include "core/clock.h"
#include "features/printing/bill_ticket.h"
#include "features/printing/kot_routing.h"
#include "features/printing/kot_ticket.h"
#include "features/printing/logo_store.h"
#include "features/printing/printer_store.h"
#include "features/printing/printer_transport.h"
#include "features/printing/text_images.h"
#include "features/printing/unprinted_slips.h"
#include <QMap>
#include <QSet>

struct Menu;

struct PrintReport {
    int printed = 0;                         // slips, each on its printer
    QStringList problems = {};               // "Kitchen: Could not reach …"
    QSet<QString> failed = {};               // printers, by their ids
    bool operator==(const PrintReport &) const = default;
};

struct KotReport : PrintReport {
    KotPrint missing = {};                   // on no paper yet
    bool isWhole() const { return missing.lines.isEmpty() && !missing.master; }
};

struct PrinterCheck {
    QSet<QString> ids = {};                  // of all printers of this device
    QMap<QString, QString> problems = {};    // by the ids of those that have one
};

// Whom a test print names, and where its money goes.
struct TestPrint {
    QString by = {};
    std::optional<QString> upiAccount = {}, upiId = {};
    bool master = false;                     // the master KOT, on a printer that prints other things, too
};

class PrintService : public QObject, public std::enable_shared_from_this<PrintService> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<PrintService> build(Providers &providers);
    PrintService(std::shared_ptr<PrinterStore> store, std::shared_ptr<PrinterTransport> transport, std::shared_ptr<LogoStore> logos,
                 std::shared_ptr<UnprintedSlips> unprinted, Clock clock);

    Task<Printers> printers(QString restaurantId);   // none when they can't be read

    // What is for one of the printers `leftAlone` doesn't print, and is no problem.
    Task<KotReport> kot(Restaurant restaurant, Menu menu, KotPrint wanted, QSet<QString> leftAlone = {});
    Task<PrintReport> bill(Restaurant restaurant, BillSlip content, QSet<QString> leftAlone = {});
    Task<PrintReport> tokens(Restaurant restaurant, Menu menu, TokenSlip token);
    using Ticket = std::function<void(EscPos &slip)>;   // called on the printer's thread: works with values only
    Task<PrintReport> onBillPrinter(QString restaurantId, Ticket ticket);
    Task<std::optional<QString>> sample(PrinterConfig printer, Restaurant restaurant, Menu menu, TestPrint test);   // the problem, if any
    Task<std::optional<QString>> openDrawer(QString restaurantId);                                                  // likewise

    Task<PrinterCheck> check(QString restaurantId);
    Task<bool> reconnect(QString restaurantId);      // to the Bluetooth printer that prints bills, or the first one
    UnprintedSlips &unprinted() { return *m_unprinted; }

signals:
    void finished(const QString &printerId, const std::optional<QString> &problem);   // each job
    void checked(const QString &restaurantId, const PrinterCheck &found);

private:
    Task<std::optional<QString>> print(PrinterConfig printer, Ticket ticket);
    Task<std::optional<QString>> printBill(PrinterConfig printer, Restaurant restaurant, BillSlip content);
    Task<std::optional<QString>> problemOf(PrinterConfig printer);

    std::shared_ptr<PrinterStore> m_store;
    std::shared_ptr<PrinterTransport> m_transport;
    std::shared_ptr<LogoStore> m_logos;
    std::shared_ptr<UnprintedSlips> m_unprinted;
    std::shared_ptr<TextImages> m_images = std::make_shared<TextImages>();
    Clock m_clock;
};
