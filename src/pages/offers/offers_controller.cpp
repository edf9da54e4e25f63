/*
 * Shows the restaurant's offers, discounts and charges as three lists and switches single rules on
 * or off. start() follows the menu and the restaurant, then calls update(), which reads the
 * settings into m_book and builds the rows from it. kinds() describes the three lists and counts
 * their rows. allKinds(), m_rows and RuleKind are matched by position, so they must keep one
 * order. setActive() saves a changed copy of a rule and leaves m_book and the rows to the next
 * update().
 */
#include "pages/offers/offers_controller.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/setup/restaurant_form.h"

TILLORA_QML_TYPE("Tillora.Pages", OffersController)

namespace {

struct Example {
    QString title, detail;
};
struct Kind {
    QString text, icon, message;
    QList<Example> examples;
};

// The order is that of RuleKind, since kinds() takes the position in this list for the kind. The
// symbol goes straight before the number: with "$" the packing example reads "$20 · Takeaway,
// Delivery".
QList<Kind> allKinds(const QString &symbol)
{
    return {{"Offers", "offers", "Make a bill discount, an item discount, buy X get Y, a combo price or a free item. Choose the days and order types it runs on.",
             {{"Weekend 10% off", "Bill discount · Sat, Sun"}, {"Buy 2 get 1 free", "Buy X get Y · All days"}, {"Free dessert over " + symbol + "999", "Free item · Dine-in"}}},
            {"Discounts", "discount", "Make ready-made discounts the cashier can apply, such as a staff or festival discount.",
             {{"Staff discount", "20% · Cashier applies it"}, {"Festival discount", "10% · Cashier applies it"}, {"Regulars", symbol + "50 off · Cashier applies it"}}},
            {"Charges", "charge", "Add packing, service or delivery charges as a percentage or a fixed amount, and add them by themselves to some order types.",
             {{"Packing charge", symbol + "20 · Takeaway, Delivery"}, {"Service charge", "5% · Dine-in"}, {"Delivery charge", symbol + "40 · Delivery"}}}};
}

QString iconOf(OfferType type)
{
    // Indexed by the number of the type: the icons must follow the order of OfferType, and a new
    // type needs one here.
    return std::array{"receipt", "dish", "gift", "combo", "treat"}[size_t(type)];
}

// Serves discounts and charges, which have no deal; their sort column holds the amount, where an
// offer shows its type.
std::vector<RuleRow> rowsOf(const std::vector<Adjustment> &presets, RuleKind kind, const QString &symbol)
{
    const QString icon = kind == RuleKind::Charge ? QStringLiteral("charge") : QStringLiteral("discount");
    std::vector<RuleRow> rows;
    for (const Adjustment &preset : presets)
        rows.push_back({.id = preset.id, .name = preset.name, .icon = icon, .sort = formatAmount(preset.amount, symbol, preset.value), .deal = {},
                        .when = whenLine(preset, kind), .active = preset.active});
    return rows;
}

QString inParts(const QString &first, const QString &second)
{
    // An empty second part leaves no dot behind: "All days" and "" give "All days".
    return second.isEmpty() ? first : first + " · " + second;
}

// The rule with its switch turned, unless it is gone.
template <class Rule>
std::optional<JsonObject> turned(const std::vector<Rule> &rules, const QString &id, bool active)
{
    const auto found = std::ranges::find(rules, id, &Rule::id);
    if (found == rules.end())
        return std::nullopt;
    // Changes a copy, so m_book keeps what was last read from the settings even if saving fails.
    Rule rule = *found;
    rule.active = active;
    return rule.toJson();
}

}

void OffersController::start()
{
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    followRestaurant();
    update();
}

void OffersController::update()
{
    // While there is no restaurant, the book that was read last stays in use.
    if (const Restaurant *now = restaurant())
        m_book = OfferBook::fromSettings(now->settings);
    std::vector<RuleRow> offers;
    // Until the menu is ready, the deal goes without its dishes. The audience is named only when
    // it is not everyone.
    for (const Offer &offer : m_book.offers)
        offers.push_back({.id = offer.id, .name = offer.name, .icon = iconOf(offer.type), .sort = offerTypeLabel(offer.type),
                          .deal = inParts(dealLine(offer, symbol()), m_menu.isReady() ? dishesLine(offer, *m_menu) : QString()),
                          .when = inParts(whenLine(offer), offer.audience == Audience::Everyone ? QString() : audienceLabel(offer.audience)),
                          .active = offer.active});
    m_rows[size_t(RuleKind::Offer)].show(std::move(offers));
    m_rows[size_t(RuleKind::Discount)].show(rowsOf(m_book.discounts, RuleKind::Discount, symbol()));
    m_rows[size_t(RuleKind::Charge)].show(rowsOf(m_book.charges, RuleKind::Charge, symbol()));
    // Comes after the rows are shown, so that kinds() already counts the new ones when the base
    // class goes on.
    RestaurantPage::update();
}

QString OffersController::symbol() const
{
    return currencySymbol(restaurant() ? restaurant()->currencyCode() : QStringLiteral("INR"));
}

QVariantList OffersController::kinds() const
{
    QVariantList kinds;
    for (const Kind &kind : allKinds(symbol())) {
        // The list built so far is as long as the number of the kind at hand: 0 for offers, 1 for
        // discounts, 2 for charges.
        const auto count = m_rows[size_t(kinds.size())].rows().size();
        QVariantList examples;
        for (const Example &example : kind.examples)
            examples << QVariantMap{{"title", example.title}, {"detail", example.detail}};
        // The sizes are read before the map is appended, so they still give this kind's own
        // number. Three offers make the text "Offers · 3", none leaves "Offers".
        kinds << QVariantMap{{"value", int(kinds.size())}, {"text", count == 0 ? kind.text : kind.text + " · " + QString::number(count)}, {"icon", kind.icon},
                             {"add", "New " + ruleNoun(RuleKind(kinds.size())).toLower()}, {"count", int(count)},
                             {"title", "No " + kind.text.toLower() + " yet"}, {"message", kind.message}, {"examples", examples}};
    }
    return kinds;
}

void OffersController::setActive(int kind, const QString &ruleId, bool active)
{
    if (!may("offers", "change offers and charges"))
        return;
    const auto rule = RuleKind(kind) == RuleKind::Offer ? turned(m_book.offers, ruleId, active)
                                                        : turned(RuleKind(kind) == RuleKind::Charge ? m_book.charges : m_book.discounts, ruleId, active);
    // A rule that is gone is not saved: rulePatch() without a rule is what RuleForm::erase() uses
    // to delete.
    if (rule)
        launch(saveRestaurantSettings(providers(), m_restaurantId, rulePatch(RuleKind(kind), ruleId, rule)));
}

#include "moc_offers_controller.cpp"
