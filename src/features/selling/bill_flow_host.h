#pragma once
// What an open bill asks of the screen that shows it. A question that is dismissed, or whose screen goes away, is answered
// with nothing.
#include "core/async/task.h"
#include "features/billing/cart.h"
#include "features/billing/payment.h"
#include "features/printing/print_host.h"
#include <functional>

enum class BillToast { Success, Error, Info };

enum class BillAsk { Leave, ClearCart, CancelOrder, SendToKitchen, DeliverAnyway, HeldCartGone, GuestsGone };   // ClearCart and CancelOrder destroy something
struct BillQuestion {
    BillAsk kind;
    QString title, message, confirm, cancel = QStringLiteral("Cancel");
};
enum class HoldOrDiscard { Hold, Discard };

struct CustomerRequest {
    QString title;
    std::optional<QString> noneLabel = {};   // the choice to go on without a customer, where there is one
};
struct CustomerChoice {
    std::optional<Customer> customer = {};   // nothing: on without one
    std::optional<QString> address = {};     // for this delivery alone
};

struct QuickDishRequest {
    Menu menu;
    QString symbol;                          // of the currency
    bool canSaveToMenu = false;
    std::optional<QString> categoryId = {};  // to begin with
};
struct QuickDish {
    QString name;
    qint64 price = 0;
    FoodType foodType = FoodType::Veg;
    std::optional<QString> categoryId = {};  // saves it to the menu, an empty one without a category
};

// A bill is open for as long as a screen holds this one pointer to it. Whoever answers or saves something meanwhile has its
// shared_from_this(), and may outlast the screen.
class BillFlow;
struct LeaveBill {
    std::shared_ptr<BillFlow> flow = {};
    void operator()(BillFlow *) const;
};
using BillOnScreen = std::unique_ptr<BillFlow, LeaveBill>;

class BillFlowHost {
public:
    virtual void toast(BillToast kind, QString text) = 0;
    virtual void undoToast(QString text, std::function<void()> undo) = 0;
    // This bill is finished. A counter goes on with the same flow, which holds the next one; other screens close, and `home`
    // takes them to their first page.
    virtual void done(bool home) = 0;

    virtual void saved(QString text, Bill) { toast(BillToast::Success, std::move(text)); }   // the guest may want this bill as a message
    virtual std::shared_ptr<PrintHost> printing() { return {}; }   // for what the bill prints

    virtual Task<bool> ask(BillQuestion question) = 0;
    virtual Task<std::optional<HoldOrDiscard>> holdOrDiscard() = 0;
    virtual Task<std::optional<QString>> pickTable() = 0;   // its id, or "" for none
    // What the dish needs: size, price, weight. The last may be known from its label.
    virtual Task<std::optional<BillLine>> dishPrompter(Dish dish, Restaurant restaurant, std::optional<double> weighed) = 0;
    virtual Task<std::optional<QuickDish>> quickDishSheet(QuickDishRequest request) = 0;
    virtual Task<std::optional<CustomerChoice>> customerPicker(CustomerRequest request) = 0;
    virtual Task<std::optional<PaymentResult>> paySheet(PaymentRequest request) = 0;   // see BillFlow::pickCreditCustomer

    // Taking items off a KOT: the person's own PIN, where the app lock guards that, or a manager's. The id of such an approval goes with the change.
    virtual Task<bool> requireKotPin() = 0;
    virtual Task<std::optional<QString>> askKotApproval() = 0;

    // Only of screens that ask how an order is delivered.
    virtual bool asksDeliveryVia() const { return false; }
    virtual Task<> askDeliveryVia() { co_return; }             // our riders or an app: puts the answer on the cart
    virtual Task<> showPrepaidSheet(Bill) { co_return; }       // takes the money for a delivery before it leaves

protected:
    ~BillFlowHost() = default;
};
