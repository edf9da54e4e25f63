#pragma once
// What the offers and automatic charges of a restaurant make of a cart at this moment.
#include "features/billing/bill_models.h"
#include "features/data/day_of_year.h"
#include "features/offers/offer_models.h"

// What offers ask about the customer on the cart.
struct OfferCustomer {
    std::optional<DayOfYear> birthday = {};
    qint64 visits = 0;    // earlier ones; 0 while loyalty is off
    qint64 advance = 0;   // held for them, in paise
    bool operator==(const OfferCustomer &) const = default;
};

using RuleIds = std::set<QString>;

QList<BillAdjust> autoAdjusts(const OfferBook &book, const std::optional<OfferCustomer> &customer, const QList<BillLine> &lines, QDate today,
                              OrderType type);

// The adjustments of an edited bill. What was sold with an offer for certain dishes earns it no further than they are left; nothing else of
// the offer counts again. Whoever puts a dish back gets it back, so one that takes nothing off stays until the bill is saved.
QList<BillAdjust> withEarnedDeals(QList<BillAdjust> adjusts, const OfferBook &book, const Bill &sold, const QList<BillLine> &lines);

// The rules whose adjustments come and go by themselves, and a cart's adjustments with those replaced.
RuleIds autoRuleIds(const OfferBook &book);
QList<BillAdjust> withAuto(const QList<BillAdjust> &adjusts, const QList<BillAdjust> &autos, const RuleIds &automatic, const RuleIds &dismissed);

BillAdjust chargeAdjust(const Adjustment &preset, bool discount = false);

bool inAudience(const Offer &offer, const std::optional<OfferCustomer> &customer, QDate today);
bool inBirthdayWeek(const DayOfYear &birthday, QDate today);   // three days before to three days after

// What each kind of deal takes off, in paise. Deals on units count whole ones only: 2.5 kg are two.
qint64 itemDiscountOff(const Offer &offer, const QList<BillLine> &lines);
qint64 buyGetOff(const Offer &offer, const QList<BillLine> &lines);
qint64 comboOff(const Offer &offer, const QList<BillLine> &lines);
qint64 freeItemOff(const Offer &offer, const QList<BillLine> &lines);
