#pragma once
// The shop: its offers, and its products with the quantity that is in the cart.
#include "core/widgets/row_list.h"
#include "pages/shop/shop_page.h"
#include <QtQml/qqmlregistration.h>

struct ShopProductRow {
    Q_GADGET
    Q_PROPERTY(QString productId MEMBER id FINAL)
    Q_PROPERTY(QString kind MEMBER kind FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString picture MEMBER picture FINAL)                 // empty: none
    Q_PROPERTY(QString price MEMBER price FINAL)
    Q_PROPERTY(QString before MEMBER before FINAL)                   // what it costs elsewhere; empty: the same
    Q_PROPERTY(QString off MEMBER off FINAL)                         // "27% OFF"
    Q_PROPERTY(QString badge MEMBER badge FINAL)
    Q_PROPERTY(QString hint MEMBER hint FINAL)
    Q_PROPERTY(bool warns MEMBER warns FINAL)                        // the hint does
    Q_PROPERTY(bool trending MEMBER trending FINAL)
    Q_PROPERTY(bool inStock MEMBER inStock FINAL)
    Q_PROPERTY(int quantity MEMBER quantity FINAL)                   // in the cart
    Q_PROPERTY(bool canMore MEMBER canMore FINAL)
public:
    QString id, kind, title, picture, price, before, off, badge, hint;
    bool warns = false, trending = false, inStock = true, canMore = true;
    int quantity = 0;
    const QString &key() const { return id; }
    bool operator==(const ShopProductRow &) const = default;
};

class ShopController : public ShopPageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool loading READ isLoading NOTIFY changed FINAL)             // for the first time
    Q_PROPERTY(bool failed READ hasFailed NOTIFY changed FINAL)              // there is nothing to show
    Q_PROPERTY(QVariant offers READ offers NOTIFY changed FINAL)             // {id, kind, title, detail, brief, welcome, picture}
    Q_PROPERTY(QVariant kinds READ kinds NOTIFY changed FINAL)               // {value, text}; none where there is nothing to choose
    Q_PROPERTY(QString kind READ kind WRITE setKind NOTIFY changed FINAL)    // empty: all
    Q_PROPERTY(QAbstractItemModel *products READ products CONSTANT FINAL)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)
    Q_PROPERTY(bool hasOpenOrders READ hasOpenOrders NOTIFY changed FINAL)
    Q_PROPERTY(QString total READ total NOTIFY changed FINAL)                // of the cart, as the catalogue has it
public:
    using ShopPageController::ShopPageController;
    bool isLoading() const { return m_shop && !m_shop->catalogue() && m_shop->isLoading(); }
    bool hasFailed() const { return m_shop && !m_shop->catalogue() && !m_shop->isLoading(); }
    QVariantList offers() const;
    QVariantList kinds() const;
    QString kind() const;
    void setKind(const QString &kind);
    QAbstractItemModel *products() { return &m_rows; }
    bool isEmpty() const { return m_rows.rows().empty(); }
    bool hasOpenOrders() const { return catalogue().openOrders > 0; }
    QString total() const;

    Q_INVOKABLE void refresh() { launch(m_shop->refresh()); }
    Q_INVOKABLE void add(const QString &productId);
    Q_INVOKABLE void setQuantity(const QString &productId, int quantity) { m_cart->set(productId, quantity); }
    Q_INVOKABLE void openOffer(const QString &offerId);              // of one product: shows it

signals:
    void productWanted(const QString &productId);

protected:
    void start() override;
    void update() override;

private:
    ShopProductRow rowOf(const ShopProduct &product) const;
    std::pair<QString, bool> hintFor(const ShopProduct &product) const;

    QString m_kind;
    RowList<ShopProductRow> m_rows{this};
};

QVariantMap shopOfferShown(const ShopOffer &offer, const QString &picture, qint64 now);
