/*
 * Gives QML the open bill as properties to read and methods to call. The counter hands over a flow
 * with open(), and from then on show() fills the views below whenever the flow or the loyalty
 * board changes. The methods change the bill through the flow and not the views, so what QML sees
 * follows from the bill. Lines and sums are models that outlast a single bill, while the other
 * parts are values with a signal each.
 */
#pragma once
// The open bill as the cart pane shows it, and what can be changed there.
#include "core/async/task.h"
#include "features/loyalty/loyalty_board.h"
#include "pages/counter/cart_lines.h"
#include "pages/counter/cart_view.h"
#include "pages/counter/sum_rows.h"
#include <QtQml/qqmlregistration.h>

class BillFlow;
class CounterController;
struct Menu;

// Belongs to its counter, which is its QObject parent and launches the tasks that wait for an
// answer.
class CartPane : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The counter has one.")
    Q_PROPERTY(QVariant orderTypes READ types CONSTANT FINAL)
    Q_PROPERTY(CartHeadView head READ head NOTIFY headChanged FINAL)
    Q_PROPERTY(CartCustomerView customer READ customer NOTIFY customerChanged FINAL)
    Q_PROPERTY(CartOptionsView options READ options NOTIFY optionsChanged FINAL)
    Q_PROPERTY(SaveBarView bar READ bar NOTIFY barChanged FINAL)
    Q_PROPERTY(QVariantMap delivery MEMBER m_delivery NOTIFY deliveryChanged FINAL)      // by our riders: see cart_delivery.h
    Q_PROPERTY(QVariant sentLines READ sentLines NOTIFY sentLinesChanged FINAL)
    Q_PROPERTY(QAbstractItemModel *lines READ lines CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *sums READ sums CONSTANT FINAL)
public:
    explicit CartPane(CounterController &counter);
    // Called for each bill, and before any tap: m_flow, m_loyalty and m_menu are null until the
    // first call.
    void open(Providers &providers, std::shared_ptr<BillFlow> flow);

    QVariantList types() const { return orderTypes(); }
    const CartHeadView &head() const { return m_head; }
    const CartCustomerView &customer() const { return m_customer; }
    const CartOptionsView &options() const { return m_options; }
    const SaveBarView &bar() const { return m_bar; }
    const QVariantList &sentLines() const { return m_sentLines; }
    // The same model object serves each bill, so its property is CONSTANT and the view hears of
    // changes from the model itself.
    QAbstractItemModel *lines() { return &m_lines; }
    QAbstractItemModel *sums() { return &m_sums; }

    Q_INVOKABLE void sendToKitchen();
    Q_INVOKABLE void saveForLater();
    Q_INVOKABLE void clearCart();

    Q_INVOKABLE void pickType(int type);
    Q_INVOKABLE void pickPlatform(const QString &id);
    Q_INVOKABLE void pickOwnDelivery();                  // to a customer, who is asked for
    Q_INVOKABLE void reachDrop(const QString &way);
    Q_INVOKABLE void pickRider();
    Q_INVOKABLE void pickPay(const QString &code);       // before it leaves, or at the door
    Q_INVOKABLE void editPlatformOrder();
    Q_INVOKABLE void setUpPlatform(const QString &name);   // one that we know: settingUp() follows for who may
    Q_INVOKABLE void usePlatform(const QVariant &platform);   // a DeliveryPlatform, just set up
    Q_INVOKABLE void pickTable();
    Q_INVOKABLE void clearTable();
    Q_INVOKABLE void pickCustomer();
    Q_INVOKABLE void clearCustomer();
    Q_INVOKABLE void usePoints();
    Q_INVOKABLE void removePoints();

    Q_INVOKABLE void addOne(const QString &lineId);
    Q_INVOKABLE void takeOne(const QString &lineId);       // asks before the last one
    Q_INVOKABLE void editQuantity(const QString &lineId);
    Q_INVOKABLE void editLineNote(const QString &lineId);

    Q_INVOKABLE void editNote();
    Q_INVOKABLE void removeNote();
    Q_INVOKABLE void addDiscount();
    Q_INVOKABLE void addCharge();
    // `place` is the index in the cart's list of adjusts, from 0.
    Q_INVOKABLE void removeAdjust(int place);
    Q_INVOKABLE void editTip();
    Q_INVOKABLE void removeTip();
    Q_INVOKABLE void showQr();                             // that pays this bill
    Q_INVOKABLE void toggleTaxes();

signals:
    // Sent only after the PIN question was passed, to someone who can manage settings.
    void settingUp(const QString &platformName);
    void settingUpUpi();
    void headChanged();
    void customerChanged();
    void optionsChanged();
    void barChanged();
    void deliveryChanged();
    void sentLinesChanged();
    void grew(int row);                              // a line is new, or has more of its dish

private:
    using LineQuestion = Task<> (*)(QPointer<const QObject> page, std::shared_ptr<BillFlow> flow, BillLine line);
    void show();                                     // the bill as it is now
    void edit(const QString &lineId, LineQuestion question);
    CartPoints points() const;
    // Its body is in the .cpp, which is enough for a template used only there.
    template <class Shown>
    void set(Shown &shown, Shown now, void (CartPane::*changed)());

    CounterController &m_counter;
    // Shared with the questions, which hold the bill until they end, even if open() has put
    // another one here by then.
    std::shared_ptr<BillFlow> m_flow;
    std::shared_ptr<Live<LoyaltyBoard>> m_loyalty;
    // Until it has loaded, the empty menu stands in for it.
    std::shared_ptr<Live<Menu>> m_menu;
    // The views as QML last heard of them; set() compares against these. Some also guard taps:
    // pickPlatform() reads the head, pickCustomer() the customer and addDiscount() the options.
    CartHeadView m_head;
    CartCustomerView m_customer;
    CartOptionsView m_options;
    SaveBarView m_bar;
    QVariantMap m_delivery;
    QVariantList m_sentLines;
    CartLineRows m_lines;
    RowList<SumRow> m_sums;
    // Closed again by open(), so one bill's choice doesn't carry over to the next.
    bool m_taxesOpen = false;
};
