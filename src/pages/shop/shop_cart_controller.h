#pragma once
// The shop's cart as the server prices it, where it is sent, and the way to pay.
#include "core/widgets/row_list.h"
#include "pages/shop/shop_page.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

struct ShopCartRow {
    Q_GADGET
    Q_PROPERTY(QString productId MEMBER id FINAL)
    Q_PROPERTY(QString kind MEMBER kind FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString picture MEMBER picture FINAL)
    Q_PROPERTY(QString price MEMBER price FINAL)                     // of one
    Q_PROPERTY(QString before MEMBER before FINAL)
    Q_PROPERTY(QString off MEMBER off FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(QString problem MEMBER problem FINAL)
    Q_PROPERTY(int quantity MEMBER quantity FINAL)
    Q_PROPERTY(bool canMore MEMBER canMore FINAL)
    Q_PROPERTY(bool single MEMBER single FINAL)                      // one in each order
public:
    QString id, kind, title, picture, price, before, off, amount, problem;
    int quantity = 0;
    bool canMore = true, single = false;
    const QString &key() const { return id; }
    bool operator==(const ShopCartRow &) const = default;
};

// Where the goods go and whose invoice it is. Whoever goes back for one more roll finds it as it was.
struct ShopBuyer {
    static constexpr bool endsWithSession = true;
    std::optional<ShipTo> ship = {};
    bool withGst = false;
    QString gstin = {}, legalName = {};
};

class ShopCartController : public ShopPageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)
    Q_PROPERTY(bool loading READ isLoading NOTIFY changed FINAL)             // there are no prices yet
    Q_PROPERTY(bool failed READ hasFailed NOTIFY changed FINAL)              // … nor will there be, without another try
    Q_PROPERTY(QAbstractItemModel *lines READ lines CONSTANT FINAL)
    Q_PROPERTY(QVariant gone READ gone NOTIFY changed FINAL)                 // what can't be had: {productId, text}
    Q_PROPERTY(QString offer READ offer NOTIFY changed FINAL)                // that holds; empty: none
    Q_PROPERTY(QString receiver READ receiver NOTIFY changed FINAL)          // empty: no address yet
    Q_PROPERTY(QString address READ address NOTIFY changed FINAL)
    Q_PROPERTY(bool withGst READ isWithGst WRITE setWithGst NOTIFY changed FINAL)
    Q_PROPERTY(QString gstin READ gstin WRITE setGstin NOTIFY changed FINAL)
    Q_PROPERTY(QString legalName READ legalName WRITE setLegalName NOTIFY changed FINAL)
    Q_PROPERTY(QString gstProblem READ shownGstProblem NOTIFY changed FINAL)
    Q_PROPERTY(bool hasGstin READ hasGstin NOTIFY changed FINAL)             // else the problem is that one, not the name
    Q_PROPERTY(QVariant sums READ sums NOTIFY changed FINAL)                 // {text, value, good}
    Q_PROPERTY(QString total READ total NOTIFY changed FINAL)
    Q_PROPERTY(QString tax READ tax NOTIFY changed FINAL)
    Q_PROPERTY(QString saving READ saving NOTIFY changed FINAL)
    Q_PROPERTY(QString state READ state NOTIFY changed FINAL)                // beside the total
    Q_PROPERTY(QString action READ action NOTIFY changed FINAL)
    Q_PROPERTY(bool canAct READ canAct NOTIFY changed FINAL)
    Q_PROPERTY(bool paying MEMBER m_paying NOTIFY changed FINAL)             // what is being paid stays as it is
public:
    explicit ShopCartController(QObject *parent = nullptr);
    bool isEmpty() const { return m_cart && m_cart->goods().isEmpty() && m_shop->catalogue(); }
    bool isLoading() const { return !m_quote && !isEmpty() && !hasFailed(); }
    bool hasFailed() const { return m_cart && !m_quote && (m_failed || (!m_shop->catalogue() && !m_shop->isLoading() && m_cart->goods().isEmpty())); }
    QAbstractItemModel *lines() { return &m_rows; }
    QVariantList gone() const;
    QString offer() const;
    QString receiver() const;
    QString address() const { return m_buyer->ship ? shipLines(*m_buyer->ship) : QString(); }
    bool isWithGst() const { return m_buyer->withGst; }
    void setWithGst(bool with);
    QString gstin() const { return m_buyer->gstin; }
    bool hasGstin() const;
    void setGstin(const QString &typed);                             // what can't be in one is left out
    QString legalName() const { return m_buyer->legalName; }
    void setLegalName(const QString &typed);
    QString shownGstProblem() const;
    QVariantList sums() const;
    QString total() const { return m_quote ? shopRupees(m_quote->sums.total) : QString(); }
    QString tax() const { return m_quote ? "Includes " + shopRupees(m_quote->sums.gst) + " GST" : QString(); }
    QString saving() const;
    QString state() const;
    QString action() const;
    bool canAct() const;

    Q_INVOKABLE void setQuantity(const QString &productId, int quantity) { m_cart->set(productId, quantity); }
    Q_INVOKABLE void clear() { m_cart->clear(); }
    Q_INVOKABLE void retry();
    Q_INVOKABLE void editAddress();
    Q_INVOKABLE void act();                  // pays; or asks for prices again, where they are missing

signals:
    void placed(const QString &orderId, const QVariant &order);  // a ShopOrder
    void complained();                       // about the GSTIN: bring it into sight

protected:
    void start() override;
    void update() override;

private:
    bool isPriced() const { return m_quote && m_priced == m_cart->goods(); }
    ShopCartRow rowOf(const ShopLine &line) const;
    QString gstProblem() const;
    void followCart();
    void price(bool now);
    static Task<> ask(QPointer<ShopCartController> self);
    static Task<> tellLatePayment(QPointer<ShopCartController> self);
    static Task<> loadAddress(QPointer<ShopCartController> self);
    static Task<> askForAddress(QPointer<ShopCartController> self);
    static Task<> pay(QPointer<ShopCartController> self);

    std::optional<ShopQuote> m_quote;
    ShopGoods m_priced, m_asked;             // whose prices it has; that prices were last asked for
    int m_request = 0;                       // the newest wins
    bool m_pricing = false, m_failed = false, m_paying = false;
    std::shared_ptr<ShopBuyer> m_buyer = std::make_shared<ShopBuyer>();
    bool m_showsGstProblem = false;
    QTimer m_soon;
    RowList<ShopCartRow> m_rows{this};
};
