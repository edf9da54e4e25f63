#pragma once
// The page at which a cashier sells. The open bill is a BillFlow: the page passes on what is clicked, and asks what the bill
// has to know.
#include "core/widgets/page_controller.h"
#include "features/hardware/code_match.h"
#include "features/hardware/hardware_settings.h"
#include "features/printing/printer_config.h"
#include "features/selling/bill_flow_host.h"
#include "features/tables/run_order.h"
#include "pages/counter/cart_pane.h"
#include "pages/counter/counter_menu.h"
#include <QTimer>

struct BillStart;
struct HeldCart;

class CounterController : public PageController, private BillFlowHost {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString restaurantId MEMBER m_restaurantId FINAL)
    Q_PROPERTY(QVariant start MEMBER m_start FINAL)          // a BillStart; without one a new counter bill
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY opened FINAL)  // what is below shows nothing before
    Q_PROPERTY(bool cartFirst READ isCartFirst NOTIFY opened FINAL)     // what is charged was ordered already
    Q_PROPERTY(CounterMenu *menu READ menu CONSTANT FINAL)
    Q_PROPERTY(CartPane *cart READ cart CONSTANT FINAL)
    Q_PROPERTY(QVariantMap kots READ kots NOTIFY changed FINAL)       // of the guests that are billed: summary, batches
    Q_PROPERTY(bool hasDrawer READ hasDrawer NOTIFY changed FINAL)    // that can be opened at this bill
    Q_PROPERTY(int savedCarts READ savedCarts NOTIFY changed FINAL)   // -1: not for this bill or person
public:
    explicit CounterController(QObject *parent = nullptr);
    bool isOpen() const { return bool(m_flow); }
    bool isCartFirst() const;
    QString unsavedWork() const override;
    CounterMenu *menu() { return &m_menu; }
    CartPane *cart() { return &m_cart; }
    int savedCarts() const;
    bool hasDrawer() const;
    QVariantMap kots() const;
    using PageController::launch;

    // Dishes, by their place in the menu's list.
    Q_INVOKABLE void addDish(int row);
    Q_INVOKABLE void tapDish(int row);               // the same by a finger, which may tap again
    Q_INVOKABLE void removeDish(int row);
    Q_INVOKABLE void submitSearch();
    Q_INVOKABLE void addOnlyFound();                 // the dish or code that a search has found, if it is one
    Q_INVOKABLE void scanned(const QString &code);
    Q_INVOKABLE void addFromSearch(const QString &code);         // which is empty then
    Q_INVOKABLE void quickDish();
    Q_INVOKABLE void openDrawer();
    Q_INVOKABLE void beginAs(int type);              // dine-in goes on to its table

    Q_INVOKABLE void save();
    Q_INVOKABLE void saveByEnter();                  // unless it belongs to a dish that isn't found
    Q_INVOKABLE void doSecondary();
    Q_INVOKABLE void printBill();                    // nothing where the second action doesn't print
    Q_INVOKABLE void sendKot();                      // by whichever action does it for this bill

    Q_INVOKABLE void openSavedCarts();
    Q_INVOKABLE void leave();                        // left() follows if the bill allows it
    Q_INVOKABLE void comeBack();                     // the page shows again
    Q_INVOKABLE void startNext();                    // a new counter bill, on a page as it was at first

signals:
    void opened();
    void changed();
    void left();
    void stayed();                                   // the person didn't leave after all
    void finished(bool home);
    void resumed(const QVariant &start, bool instead);   // another bill, on a page over this one or in its place

protected:
    void start() override;

private:
    void open(Restaurant restaurant, BillStart start);
    void followSavedCarts(const Restaurant &restaurant);
    void tidyUp();
    void tellLeftOut();
    Task<> add(Dish dish);
    CodeMatch match(const QString &code) const;
    void add(const CodeMatch &match);
    void followPrinted();
    static Task<> giveWay(QPointer<CounterController> page);
    static Task<> addWeighed(QPointer<CounterController> page, Dish dish, double qty);
    Task<> resumeSavedCart();
    Task<> leaveIfAllowed();

    void toast(BillToast kind, QString text) override;
    void undoToast(QString text, std::function<void()> undo) override;
    void done(bool home) override { emit finished(home); }
    void saved(QString text, Bill bill) override;
    std::shared_ptr<PrintHost> printing() override;
    Task<bool> ask(BillQuestion question) override;
    Task<std::optional<HoldOrDiscard>> holdOrDiscard() override;
    Task<std::optional<QString>> pickTable() override;
    Task<std::optional<BillLine>> dishPrompter(Dish dish, Restaurant restaurant, std::optional<double> weighed) override;
    Task<std::optional<QuickDish>> quickDishSheet(QuickDishRequest request) override;
    Task<std::optional<CustomerChoice>> customerPicker(CustomerRequest request) override;
    Task<std::optional<PaymentResult>> paySheet(PaymentRequest request) override;
    Task<bool> requireKotPin() override;
    Task<std::optional<QString>> askKotApproval() override;
    bool asksDeliveryVia() const override;
    Task<> askDeliveryVia() override;
    Task<> showPrepaidSheet(Bill bill) override;

    QString m_restaurantId;
    QVariant m_start;
    BillOnScreen m_flow;
    std::shared_ptr<Live<QList<HeldCart>>> m_heldCarts;
    std::shared_ptr<Live<TableStates>> m_tables;
    std::shared_ptr<Live<HardwareSettings>> m_hardware;
    std::shared_ptr<Live<Printers>> m_printers;
    std::shared_ptr<Live<std::optional<Bill>>> m_printed;    // the open bill, as it is stored by now
    QString m_printedId;
    CounterMenu m_menu;
    CartPane m_cart;
    QTimer m_pause, m_secondTap;
};
