#pragma once
// One open bill, from its first dish to its payment. A cashier sells through it: the page shows what it tells and passes on
// what is clicked. What goes wrong is told to the person, and the cart is still there.
#include "features/selling/bill_flow_host.h"
#include "features/selling/held_carts.h"
#include "features/selling/table_bills.h"
#include "features/selling/cart_delivery_charge.h"
#include "features/selling/bill_commands.h"
#include "features/hardware/display_state.h"
#include "features/selling/cart_offers.h"
#include "features/printing/kot_ticket.h"
#include "features/tables/table_commands.h"
#include <variant>

class BillingService;
class CustomerDisplay;
class PrintActions;
class PrintService;
class RestaurantDataRepository;
class RestaurantNow;
class SessionDatabase;
struct CartNote;
struct OfferCustomer;

struct CounterBill {};
struct TableKot {                            // for the guests of a table
    QString tableId, title;                  // the title: as people call the table
    bool takeaway = false;
    std::optional<Guests> guests = {};       // who sat there when it was begun; it follows them
};
struct TableBill {
    SeenTable table;
    std::optional<QList<BillLine>> lines = {};   // nothing: all that is still to be billed
    bool split = false;                      // the order runs on with the rest
    std::optional<Bill> printed = {};        // and not paid: what was agreed on it holds when it is made again
    std::function<void(const QString &billId)> onBilled = {};
};
struct EditBill {
    Bill bill;
};
using BillMode = std::variant<CounterBill, TableKot, TableBill, EditBill>;

struct BillStart {
    BillMode mode = CounterBill();
    std::optional<HeldCart> held = {};       // a saved cart that is taken up again
    std::optional<Cart> cart = {};           // these two: an order of the guest website
    std::optional<DeliveryDraft> delivery = {};
    bool ownDeliveryUi = false;              // the screen has fields for our own riders
};

class BillFlow : public QObject, public std::enable_shared_from_this<BillFlow> {
    Q_OBJECT
public:
    // What was begun by the time the screen lets go of it is finished all the same.
    static BillOnScreen open(Providers &providers, BillFlowHost &host, Restaurant restaurant, BillStart start = {});

    // What the screen shows. changed() tells that any of it may be different now.
    const Restaurant &restaurant() const;    // with its settings as they are now
    const BillMode &mode() const { return m_mode; }
    template <class Mode>
    bool is() const { return std::holds_alternative<Mode>(m_mode); }
    const Cart &cart() const { return m_cart; }
    const BillTotals &totals() const { return m_totals; }
    bool busy() const { return m_busy; }     // it is being saved, and no other action begins
    QString title() const;

    // Edits go to the cart as it is at that moment, whatever it was when a dialog opened:
    //     flow->edit(&Cart::setLineNote, lineId, text);
    template <class... Parameters, class... Arguments>
    void edit(Cart (Cart::*operation)(Parameters...) const, Arguments &&...arguments)
    {
        setCart((m_cart.*operation)(std::forward<Arguments>(arguments)...));
    }
    void setCart(Cart cart);                 // offers and charges follow it

    // Dishes.
    Task<bool> addDish(Dish dish, std::optional<double> weighed = {});     // whether it is on the bill now
    void add(const BillLine &line, qint64 typed = 0);            // as it is, without questions; how much of its price was typed
    Task<> quickDish(std::optional<QString> categoryId);
    void clearDish(const Dish &dish);        // all lines of it
    QHash<QString, CartNote> stockNotes() const;                 // by line id

    // The order's type, its table and its customer.
    bool canPickType() const;
    Task<> pickType(OrderType type, bool fromCounter = false);
    bool fromCounter() const { return m_fromCounter; }           // the order was begun as dine-in: a table has to be picked
    struct Table {
        QString id, name;
        std::optional<Guests> guests = {};   // who sat there when it was picked
        bool operator==(const Table &) const = default;
    };
    const std::optional<Table> &table() const { return m_table; }   // to which a counter bill goes as a KOT
    void clearTable();
    void takeCustomer(const CustomerChoice &choice);
    Task<bool> deliveryCustomer(bool quiet = false);             // asks for one where our riders need it; false: still none
    std::optional<Customer> customerRecord() const;
    std::optional<CartNote> customerInfo() const;                // dues, advance, points
    struct EditingPoints {
        QString customerId;
        qint64 earned = 0, used = 0;
        bool operator==(const EditingPoints &) const = default;
    };
    std::optional<EditingPoints> editingPoints() const;          // of the bill as it is stored; they count anew

    // Our own riders.
    bool ownDelivery() const;
    const DeliveryDraft &delivery() const { return m_delivery; }
    void setDelivery(DeliveryDraft draft);
    const std::optional<DeliveryQuote> &deliveryQuote() const { return m_deliveryCharge.quote(); }
    DeliveryDrop drop() const { return dropOf(m_delivery, customerRecord()); }

    void payCodeWasShown() { m_payCodeShown = true; }            // the guest may have paid by it
    qint64 moneyTaken() const;               // for the bill that is edited, its tip included
    // From the open payment dialog: whose credit it goes on.
    Task<std::optional<Customer>> pickCreditCustomer();
    bool tipsAllowed() const;
    std::vector<Actor> defaultTipStaff() const;

    void showGuestAgain();                   // on their display: the bill's page is in front again

    // The two main buttons.
    QString saveLabel() const;
    std::optional<QString> secondaryLabel() const;               // nothing: there is only the first
    Task<> save();
    Task<> secondary();
    bool isPrinted() const { return is<CounterBill>() && m_stored; }   // this counter bill, which waits for its payment
    QString printedId() const { return isPrinted() ? m_stored->id : QString(); }
    Task<bool> wasSettledElsewhere();        // and it hasn't changed here since it was printed

    // To the kitchen before it is paid.
    bool canSendToKitchen() const;
    QString sendToKitchenLabel() const;
    Task<> sendToKitchen(bool confirm = false);
    const QList<BillLine> &kitchen() const { return m_kitchen; } // what it has of this counter bill
    QList<BillLine> sentLines() const;                           // what it has for the table of a KOT

    QString heldId() const { return m_held ? m_held->id : QString(); }   // of the saved cart that this bill goes on with; else empty
    Task<> saveForLater();
    Task<> clearCart();
    Task<bool> confirmLeave();               // whether the screen may close
    QString unsavedChanges() const;          // a sentence on what a printed bill would lose by that; else empty
    Task<> keepWhileAway();                  // among the saved carts, until the person is back
    Task<> keepForLater();                   // the program or the session ends: the same, and what is typed for a table waits there

signals:
    void changed();
    void closed();                           // the screen has let go of it

private:
    friend struct LeaveBill;
    class Saving {                           // for as long as the bill is being saved
    public:
        explicit Saving(BillFlow &flow) : m_flow(flow) { m_flow.setBusy(true); }
        ~Saving() { m_flow.setBusy(false); }

    private:
        BillFlow &m_flow;
    };
    struct ScreenGone {};
    struct CounterSave {
        std::optional<PaymentResult> payment = {};
        bool printsBill = false;             // whatever the settings say
        DeliveryOfBill delivery = {};
        bool isPaidFirst = false;            // its slip comes then
    };
    struct Papers {
        std::optional<Bill> paid = {};       // now: its guest is thanked, and the drawer may open
        QList<KotSlip> slips = {};           // one without a number gets the next
        std::optional<QString> tableId = {}; // that they are for
        QString told = {};                   // once the kitchen has them
        std::optional<Bill> tokens = {}, bill = {};
    };

    BillFlow(Providers &providers, BillFlowHost &host, Restaurant restaurant, BillStart start);
    void init();
    void close();                            // the screen has let go of it
    void finish(bool home = false);
    void followRestaurant();
    std::optional<BillCustomer> customerNow() const;
    BillPlatform withTermsNow(const BillPlatform &app) const;
    void showCart();
    void showGuest();
    void setBusy(bool busy);
    DeliveryDraft firstDelivery(const BillStart &start = {}) const;
    HeldCart heldCart() const;               // as it is put aside
    void followAttention(Qt::ApplicationState state);
    Task<> takeSeriesLetter();
    Task<> backFromAway();

    // Runs an action of the person and shows what goes wrong. With once() they have to wait for the one before: a key that is
    // held down does nothing more.
    template <class Result, class... Parameters>
    Task<Result> attempt(Task<Result> (BillFlow::*action)(Parameters...), std::type_identity_t<Parameters>... arguments);
    template <class Result, class... Parameters>
    Task<Result> once(Task<Result> (BillFlow::*action)(Parameters...), std::type_identity_t<Parameters>... arguments);
    void show(const std::exception_ptr &failure);

    BillFlowHost &host() const;              // throws ScreenGone: an action ends where it needs a screen that isn't there
    void say(BillToast kind, const QString &text) const;
    void saySaved(const QString &text, const Bill &bill) const;
    std::optional<OfferCustomer> offerCustomer() const;

    Task<bool> addDishNow(Dish dish, std::optional<double> weighed);
    Task<> quickDishNow(std::optional<QString> categoryId);
    Task<> pickTypeNow(OrderType type, bool fromCounter);
    Task<> pickTable(bool fromCounter);
    Task<std::optional<Customer>> pickCustomer(QString title);

    Task<> saveNow();
    Task<> secondaryNow();
    Task<std::optional<Table>> placeFor(TableKot kot);
    Task<> sendTableKot(TableKot kot);
    Task<> sendToTable(Table table);
    Task<> sendKot(Table table, KotOptions options, QString where);      // "KOT #5 sent", and where it can be billed
    Task<> holdForTable(TableKot kot);
    KitchenChanges leftOutOf(const TableBill &mode) const;
    Task<> payTable(TableBill mode);
    Task<> printTable(TableBill mode);
    Task<> saveTable(TableBill mode, std::optional<PaymentResult> payment);
    Task<> saveEdit();
    QString refundDue(const Bill &before, const Payments &now) const;
    Task<> sell();
    Task<> sellByApp();
    Task<> printUnpaid();
    Task<> saveDelivery();
    Task<DeliveryOfBill> deliveryDetails();
    bool isBroughtNow() const;               // the bill that is edited was none for our riders
    Task<Bill> saveCounter(CounterSave save);
    Task<bool> ownsHeldCart();
    Task<std::optional<HeldCart>> heldCartNow();
    Task<> followHeldCart();
    QString takeUp(const HeldCart &changed);
    Task<bool> isStillOpen();
    void takeUp(const Bill &stored);
    std::function<void(Tx &, const Bill &)> orderEnds(bool isBrought) const;
    void forgetHeldCart();
    void takeStamps(const Bill &bill);
    void startNext(Cart cart);

    Task<std::optional<PaymentResult>> pay(Payments ahead = {});   // of the bill that is edited
    PaymentRequest paymentRequest(const Payments &ahead) const;
    std::optional<QString> accountOfCode() const;                // into which the code that was shown pays; nothing: none was shown
    void askForDifference(PaymentRequest &request, const Payments &ahead) const;
    std::optional<BillTip> tipOnCart() const;
    const Bill *edited() const { return is<EditBill>() ? &*m_stored : nullptr; }
    BillContent contentFor(const std::optional<PaymentResult> &payment) const;
    QStringList savedTexts(const Bill &bill) const;
    QString pendingText(const Bill &bill) const;

    Task<> sendToKitchenNow(bool confirm);
    Task<> sendHeld();
    KitchenChanges kitchenNews() const;      // what it has to hear of an order that it knows
    bool kitchenKnows() const;
    bool takesKot(const KitchenChanges &news) const;
    Task<bool> mayTakeOffKots(KitchenChanges changes);           // asked before guests pay: nobody is left with money for no bill
    Task<bool> kitchenShallHear(KitchenChanges changes);         // of an edit, which may only correct the bill
    Task<bool> cancelSentCart();
    KotSlip slipHead(std::optional<qint64> token = {}) const;
    Papers papersOf(const Bill &bill, const CounterSave &save, const KitchenChanges &news, bool kitchenHasIt) const;
    void print(Papers papers);
    class GuestFirst;
    Task<> putOnPaper(std::shared_ptr<Papers> papers, std::shared_ptr<PrintHost> host);
    Task<> printForGuest(std::shared_ptr<Papers> papers, std::shared_ptr<PrintHost> host);

    bool canBePutAside() const;
    Task<> saveForLaterNow();
    Task<> clearCartNow();
    QString savedForLaterText() const;
    bool isAsStored() const;
    Task<bool> confirmLeaveNow();
    Task<bool> leaveHeldCart();

    BillFlowHost *m_host;                    // none once the screen has gone
    const BillMode m_mode;
    const bool m_ownDeliveryUi;
    RestaurantNow &m_now;                    // a child
    Clock m_clock;
    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<BillingService> m_billing;
    std::shared_ptr<OrdersRepository> m_orders;
    std::shared_ptr<RestaurantDataRepository> m_data;
    std::shared_ptr<HeldCartsStore> m_heldCarts;
    std::shared_ptr<PrintActions> m_prints;
    std::shared_ptr<PrintService> m_printing;
    std::shared_ptr<CustomerDisplay> m_display;

    Cart m_cart;
    BillTotals m_totals;
    CartOffers m_offers;
    CartDeliveryCharge m_deliveryCharge;
    DeliveryDraft m_delivery;
    std::optional<Table> m_table;
    std::optional<Bill> m_stored;            // this bill, where it is one already: printed and not paid, or edited
    std::optional<HeldCart> m_held;          // the saved cart that this bill goes on with, as it was before anything was changed here
    std::shared_ptr<Live<QList<HeldCart>>> m_savedCarts;
    QString m_awayId;                        // under which it is kept while the person is elsewhere
    QList<BillLine> m_kitchen;
    KotTimes m_kots;                         // of the same
    std::optional<QString> m_approval;       // a manager's, for what was taken off KOTs last
    QList<std::pair<BillLine, qint64>> m_waiting;                // added while the bill is being saved
    DisplayState m_shownToGuest;             // by this bill
    std::optional<QString> m_lastAccount;    // that took the last payment
    bool m_isActing = false, m_busy = false, m_fromCounter = false, m_payCodeShown = false;
};
