#pragma once
// Rules as people write them: what is wrong with one, how it is stored, and how it is told in a line.
#include "features/offers/offer_models.h"

struct Menu;

enum class RuleKind { Offer, Discount, Charge };
QString ruleNoun(RuleKind kind);                         // "Charge"

// The patch of the restaurant's settings that stores a rule or, without one, deletes it.
JsonObject rulePatch(RuleKind kind, const QString &id, const std::optional<JsonObject> &rule);

std::optional<JsonObject> storedRule(const JsonObject &settings, RuleKind kind, const QString &id);

// The stored rule with what differs between the other two: while somebody changes its name, another may pause it. What a rule gives
// belongs together.
JsonObject changedRule(const JsonObject &stored, const JsonObject &before, const JsonObject &after);

double ruleNumber(const QString &text);                  // what can't be read counts as 0
QString ruleNumberText(double number);                   // "" for 0

// Forms keep what was typed for other types and audiences. This is what of it belongs to the rule.
Offer withoutHidden(Offer offer);
Adjustment withoutHidden(Adjustment preset);

struct RuleProblems {
    QString name = {}, value = {};                       // what is wrong in these fields
    QString rest = {};                                   // what no field can show; looked for once they are right …
    QString field = {};                                  // … and where it is put right
    bool operator==(const RuleProblems &) const = default;
};
RuleProblems problemsOf(const Offer &offer);
RuleProblems problemsOf(const Adjustment &preset, RuleKind kind);

QString dishesLabel(const DishIds &dishes, const Menu &menu);  // "Garlic Naan, Butter Naan" or "12 dishes"; empty: none
QString dealLine(const Offer &offer, const QString &symbol);   // "10% off the bill over ₹999"
QString dishesLine(const Offer &offer, const Menu &menu);      // what the deal is about: "Garlic Naan, get Masala Chai"
QString whenLine(const Offer &offer);                          // "Dine-in · Weekends"
QString whenLine(const Adjustment &preset, RuleKind kind);     // discounts never come by themselves: that is what offers are for
QString valueHelp(Amount amount, RuleKind kind, const QString &symbol);
QString visitsHelp(qint64 earlierVisits);
