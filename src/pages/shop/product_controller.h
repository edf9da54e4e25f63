#pragma once
// One product of the shop: what it is, what it costs this person, and how many of it they want.
#include "pages/shop/shop_page.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

class ProductController : public ShopPageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString productId MEMBER m_productId FINAL)
    Q_PROPERTY(QVariant product READ product NOTIFY changed FINAL)        // {kind, kindName, title, subtitle, price, before, off, saving, badge, trending, stock, inStock, buyers}
    Q_PROPERTY(QVariant pictures READ pictures NOTIFY changed FINAL)
    Q_PROPERTY(QString comeback READ comeback NOTIFY changed FINAL)          // "₹300"; empty: none
    Q_PROPERTY(QString comebackLeft READ comebackLeft NOTIFY ticked FINAL)   // "23:59:08"
    Q_PROPERTY(QVariant offers READ offers NOTIFY changed FINAL)             // {text, detail, welcome}
    Q_PROPERTY(QVariant highlights READ highlights NOTIFY changed FINAL)
    Q_PROPERTY(QVariant blocks READ blocks NOTIFY changed FINAL)             // of the description: {bullet, text}
    Q_PROPERTY(QVariant specs READ specs NOTIFY changed FINAL)               // {text, value}
    Q_PROPERTY(int quantity READ quantity WRITE setQuantity NOTIFY changed FINAL)
    Q_PROPERTY(int most READ most NOTIFY changed FINAL)
    Q_PROPERTY(bool added READ wasAdded NOTIFY changed FINAL)                // just now
public:
    explicit ProductController(QObject *parent = nullptr);
    QVariant product() const;
    QStringList pictures() const;
    QString comeback() const;
    QString comebackLeft() const;
    QVariantList offers() const;
    QStringList highlights() const { return m_product.highlights; }
    QVariantList blocks() const;
    QVariantList specs() const;
    int quantity() const { return m_quantity; }
    void setQuantity(int quantity);
    int most() const { return int(m_product.most()); }
    bool wasAdded() const { return m_added.isActive(); }

    Q_INVOKABLE void add();
    Q_INVOKABLE void buy();                  // one that is in the cart already stays as it is
    Q_INVOKABLE void ask();                  // our support team

signals:
    void ticked();
    void cartWanted();
    void offered();                          // something off, for this visit

protected:
    void start() override;
    void update() override;

private:
    static Task<> visit(QPointer<ProductController> self);
    std::optional<ShopComeback> liveComeback() const;

    QString m_productId;
    ShopProduct m_product;                   // as it was last in the catalogue
    std::optional<ShopComeback> m_comeback;
    int m_quantity = 1;
    QTimer m_added, m_second;
};
