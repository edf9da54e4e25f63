#pragma once
// What the shop sells to restaurants: printers, paper rolls and what goes with them; and what is off at the moment. All of it is the
// server's, prices included. Amounts are paise, times milliseconds.
#include "features/shop/shop_goods.h"

struct Env;
struct Restaurant;

enum class ProductKind { Printer, Paper, Combo, Accessory };
ProductKind productKindOf(const std::optional<QString> &code);       // Accessory for any that isn't known here
QString productKindCode(ProductKind kind);
QString productKindLabel(ProductKind kind);                          // of several: "Paper rolls"
QString productKindName(ProductKind kind);                           // of one: "Paper roll"

struct ShopProduct {
    QString id;
    ProductKind kind = ProductKind::Accessory;
    QString title;
    std::optional<QString> subtitle = {};
    QString description;
    QStringList highlights;
    QList<std::pair<QString, QString>> specs;
    QStringList imageUrls;                                           // the first is the cover
    qint64 mrp = 0, price = 0;                                       // of one
    qint64 off = 0;                                                  // per cent
    bool inStock = true;
    std::optional<qint64> stock = {};                                // how many are left, if that is known
    qint64 maxQty = 10;                                              // in one order
    std::optional<QString> badge = {};
    qint64 buyers = 0;
    bool trending = false;

    static ShopProduct fromJson(const JsonObject &json);             // throws JsonProblem
    QString cover() const { return imageUrls.value(0); }
    qint64 most() const { return kind == ProductKind::Combo ? 1 : maxQty; }
    bool isLow() const { return stock && *stock >= 1 && *stock <= 5; }
    bool operator==(const ShopProduct &) const = default;
};

struct ShopOffer {
    QString id;
    bool welcome = false;                                            // for the first order
    QString title, body;
    std::optional<QString> imageUrl = {};
    bool percent = false;
    qint64 discValue = 0;                                            // per cent, or an amount
    std::optional<qint64> maxDisc = {};
    qint64 minOrder = 0;
    std::optional<QStringList> products = {};                        // nothing: all of them
    bool onCounter = true;                                           // also told on the home's counter
    std::optional<qint64> endsAt = {};

    static ShopOffer fromJson(const JsonObject &json);               // throws JsonProblem
    bool isFor(const QString &productId) const { return !products || products->contains(productId); }
    bool isOver(qint64 now) const { return endsAt && *endsAt < now; }
    bool operator==(const ShopOffer &) const = default;
};
QString offerText(const ShopOffer &offer);                           // "10% off up to ₹500"
QString endsText(std::optional<qint64> endsAt, qint64 now);          // "Ends in 3 days"; empty: it has no end, or is over

// An amount off one product, for this person, until a moment.
struct ShopComeback {
    QString id, productId;
    qint64 amount = 0, expiresAt = 0;

    static ShopComeback fromJson(const JsonObject &json);            // throws JsonProblem
    bool isLive(qint64 now) const { return expiresAt > now; }
    bool operator==(const ShopComeback &) const = default;
};

struct ShopCatalogue {
    QList<ShopProduct> products;
    QList<ShopOffer> offers;                                         // some may be over by now
    QList<ShopComeback> comebacks;
    ShopGoods cart;                                                  // as the person left it, perhaps on another device
    qint64 openOrders = 0;
    bool paymentsReady = true;

    static ShopCatalogue fromJson(const JsonObject &json);           // throws JsonProblem
    const ShopProduct *product(const QString &id) const;
    std::optional<ShopComeback> comebackFor(const QString &productId, qint64 now) const;
    QList<ShopOffer> liveOffers(qint64 now) const;
    std::optional<ShopOffer> bestOffer(const ShopProduct &product, qint64 now) const;    // the first that one of it brings
    bool operator==(const ShopCatalogue &) const = default;
};

QString shopRupees(qint64 paise);                                    // "₹1,50,000"

// The parts of a description: running text, or an entry of a list.
struct DescriptionBlock {
    bool bullet = false;
    QString text;
    bool operator==(const DescriptionBlock &) const = default;
};
QList<DescriptionBlock> descriptionBlocks(const QString &text);

// Who may buy: owners whose restaurant has no sales partner, from whom they buy instead.
bool shopShownFor(const Restaurant &restaurant);

// Where a picture may come from: our own server, or a safe connection. Else empty.
QString shopPicture(const Env &env, const QString &url);
