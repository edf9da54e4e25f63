#pragma once
// The pricing rules of a restaurant: offers that apply by themselves, and presets of charges and discounts. Their
// values are percentages or whole currency units, as they were typed; the offer engine turns them into paise.
#include "core/json/json.h"
#include "features/billing/order_type.h"
#include <QRandomGenerator>
#include <vector>

enum class OfferType { BillDiscount, ItemDiscount, BuyXGetY, ComboPrice, FreeItem };
enum class Audience { Everyone, Birthday, Visits, Wallet };
enum class Amount { Percent, Fixed };

using DishIds = std::set<QString>;
using Weekdays = std::set<int>;   // 1 is Monday

inline const OrderTypes everyOrderType{allOrderTypes.begin(), allOrderTypes.end()};
inline const Weekdays everyDay{1, 2, 3, 4, 5, 6, 7};

struct Offer {
    QString id = {}, name = {};
    OfferType type = OfferType::BillDiscount;
    Amount amount = Amount::Percent;
    double value = 0;                        // of a combo: its price
    double minBill = 0;
    qint64 buyQty = 1, getQty = 1;
    DishIds items = {};                      // what the deal is about; an item discount on none of them is on all dishes
    DishIds gets = {};                       // what is free after buying; none: the same dishes
    OrderTypes orderTypes = everyOrderType;
    Weekdays days = everyDay;
    Audience audience = Audience::Everyone;
    qint64 minVisits = 1;                    // earlier visits, for the audience Visits
    bool active = true;

    static std::optional<Offer> fromJson(const QString &id, const Json &value);
    JsonObject toJson() const;
    bool operator==(const Offer &) const = default;
};

// A preset of a charge or a discount; which of the two it is follows from the list that holds it.
struct Adjustment {
    QString id = {}, name = {};
    Amount amount = Amount::Percent;
    double value = 0;
    bool automatic = false;                  // a charge that every bill of its order types gets
    OrderTypes orderTypes = {};
    bool active = true;

    static std::optional<Adjustment> fromJson(const QString &id, const Json &value);
    JsonObject toJson() const;
    bool operator==(const Adjustment &) const = default;
};

// All rules of a restaurant, each list by name. A rule that can't be read is left out.
struct OfferBook {
    std::vector<Offer> offers = {};
    std::vector<Adjustment> charges = {}, discounts = {};

    static OfferBook fromSettings(const JsonObject &settings);
    bool operator==(const OfferBook &) const = default;
};

QString newRuleId(QRandomGenerator &random = *QRandomGenerator::system());

QString offerTypeLabel(OfferType type);
QString offerTypeHelp(OfferType type);
QString audienceLabel(Audience audience);
QString daysLabel(const Weekdays &days);                                        // "Weekends", "Mon, Wed"
QString formatAmount(Amount amount, const QString &currencySymbol, double value);   // "12.5%", "₹250"
