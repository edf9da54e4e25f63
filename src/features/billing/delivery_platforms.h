#pragma once
// The delivery apps that bring orders, with the terms that each bill keeps as they were on its day.
#include "features/account/account.h"

// What an app takes of an order. Percentages as they were typed.
struct PlatformTerms {
    double commission = 0;         // of the order value
    qint64 fixed = 0;              // paise for each order
    double gateway = 0;            // of what the guest paid
    double feeGst = 18;            // on these fees
    double tds = 0;                // of the order value
    double markup = 0;             // on top of the menu's prices
    bool platformPaysGst = true;   // the app collects and pays the order's own GST

    static PlatformTerms fromJson(const JsonObject &json);
    void put(JsonObject &json) const;
    bool operator==(const PlatformTerms &) const = default;
};

// The app of one bill.
struct BillPlatform {
    QString id, name, orderNo = {};   // the app's own order number
    PlatformTerms terms = {};
    QString accountId = {};           // the money account that its orders are paid into

    static std::optional<BillPlatform> fromJson(const Json *value);
    JsonObject toJson() const;

    QString label() const;            // "Zomato #4471"
    BillPlatform withOrderNo(const QString &text) const;
    qint64 markUp(qint64 price) const;
    // A price with the markup of one app as it is with another's. No app: the menu's price.
    static qint64 reprice(qint64 price, const std::optional<BillPlatform> &from, const std::optional<BillPlatform> &to);
    bool operator==(const BillPlatform &) const = default;
};

// An app as the restaurant has set it up.
struct DeliveryPlatform {
    QString id, name;
    PlatformTerms terms = {};
    std::optional<QString> accountId = {};
    qint64 sort = 0;
    bool hidden = false;              // from new bills

    static std::optional<DeliveryPlatform> fromJsonString(const QString &id, const Json &text);
    QString toJsonString() const;
    static QString key(const QString &id) { return "pf." + id; }   // its place in the settings
    BillPlatform onBill() const;
    bool operator==(const DeliveryPlatform &) const = default;
};

std::vector<DeliveryPlatform> platformsOf(const Restaurant &restaurant);   // in their order, the hidden ones too
