/*
 * Fills in one offer, checks it and prepares it for saving. The draft keeps numbers as typed text,
 * and rule() turns them into the Offer that problems() and ruleJson() work on. start() follows the
 * menu, update() opens the stored offer of m_ruleId, and pick() starts a dialog whose answer goes
 * straight into the draft. deal() and byWeight() derive from the draft's type what the page shows.
 */
#include "pages/offers/offer_form.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "pages/offers/dishes_question.h"

TILLORA_QML_TYPE("Tillora.Pages", OfferForm)

Offer OfferDraft::rule() const
{
    // Slices the draft down to its Offer. The page's value and minBill fields write the typed
    // texts, so both numbers are read from those here.
    Offer offer = *this;
    offer.value = ruleNumber(typedValue);
    offer.minBill = ruleNumber(typedMinBill);
    return withoutHidden(std::move(offer));
}

void OfferForm::start()
{
    // Followed first, because RuleForm::start() ends in update(), which is virtual and lands in
    // OfferForm::update().
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    RuleForm::start();
}

void OfferForm::update()
{
    // Without a restaurant the list is empty, nothing is found and the draft stays as it is.
    const auto offers = restaurant() ? OfferBook::fromSettings(restaurant()->settings).offers : std::vector<Offer>();
    if (const auto stored = std::ranges::find(offers, m_ruleId, &Offer::id); stored != offers.end()) {
        OfferDraft draft{*stored, ruleNumberText(stored->value), ruleNumberText(stored->minBill)};
        if (m_fillsGaps && draft.orderTypes.empty())
            draft.orderTypes = everyOrderType;
        if (m_fillsGaps && draft.days.empty())
            draft.days = ::everyDay;
        open(std::move(draft));
    }
    RuleForm::update();
}

bool OfferForm::write(const QString &field, const QVariant &value)
{
    // Whether a value is right hangs on the type and on percentage or amount, so writing either
    // one also concerns the complaint at the value field.
    if (field == u"type" || field == u"amount")
        complain("value");
    return FormOf::write(field, value);
}

QVariantList OfferForm::types() const
{
    QVariantList types;
    for (const OfferType type : {OfferType::BillDiscount, OfferType::ItemDiscount, OfferType::BuyXGetY, OfferType::ComboPrice, OfferType::FreeItem})
        types << QVariantMap{{"value", int(type)}, {"text", offerTypeLabel(type)}, {"help", offerTypeHelp(type)}};
    return types;
}

QVariantMap OfferForm::deal() const
{
    const OfferType type = m_draft.type;
    const bool isCombo = type == OfferType::ComboPrice, isCounted = type == OfferType::BuyXGetY, isFree = type == OfferType::FreeItem;
    // Indexed by the number of the type, so the names must keep the order of OfferType and have
    // one entry for each.
    const auto items = std::array{"", "Items", "Items to buy", "Items in the combo", "Free item"}[size_t(type)];
    // A combo price is in money whatever the amount says; a free item has no value field but does
    // have a minimum bill.
    return {{"items", items},                                    // what the dishes of the deal are called; empty: it has none
            {"noItems", type == OfferType::ItemDiscount ? "Every dish" : "Choose"},
            {"counted", isCounted},                              // so many bought, so many free
            {"discount", !isCombo && !isCounted && !isFree},     // a percentage or an amount
            {"value", isCounted || isFree ? "" : isCombo ? "Combo price" : "Discount"},
            {"inMoney", isCombo || m_draft.amount == Amount::Fixed},
            {"minBill", type == OfferType::BillDiscount || isFree}};
}

QString OfferForm::byWeight() const
{
    if (m_draft.type == OfferType::BillDiscount || m_draft.type == OfferType::ItemDiscount)
        return {};
    // A copy, so adding the free dishes leaves the draft alone. They count only for buy X get Y,
    // even if the draft still holds some for another type.
    DishIds dishes = m_draft.Offer::items;
    if (m_draft.type == OfferType::BuyXGetY)
        dishes.insert(m_draft.Offer::gets.begin(), m_draft.Offer::gets.end());
    QStringList sentences;
    for (const Dish &dish : m_menu->dishes)
        if (dish.unit && dishes.contains(dish.id))
            sentences << dish.name + " counts by the whole " + *dish.unit + '.';
    return sentences.join(' ');
}

QVariantList OfferForm::weekdays() const
{
    QVariantList days;
    for (const int day : ::everyDay)
        days << QVariantMap{{"value", day}, {"text", daysLabel({day})}};
    return days;
}

// Turning it off leaves days 6 and 7, not an empty set, and replaces what was ticked before.
void OfferForm::setEveryDay(bool every)
{
    set("days", listOf(every ? ::everyDay : Weekdays{6, 7}));
}

QVariantList OfferForm::audiences() const
{
    QVariantList audiences;
    for (const auto &[audience, help] : {std::pair{Audience::Everyone, "Any bill, with or without a customer"},
                                         {Audience::Birthday, "Birthday within 3 days of today, either side"},
                                         {Audience::Visits, "Customers with earlier visits"},
                                         {Audience::Wallet, "Customers with money in their wallet"}})
        audiences << QVariantMap{{"value", int(audience)}, {"text", audienceLabel(audience)}, {"help", help}};
    return audiences;
}

void OfferForm::pick(DishIds Offer::*dishes)
{
    if (m_menu->dishes.isEmpty())
        showToast(this, "Add dishes in " + m_menuPlace + " first.");
    else
        launch(choose(this, dishes));
}

// Static and with a QPointer, because the form may be closed while the dialog is open.
Task<> OfferForm::choose(QPointer<OfferForm> self, DishIds Offer::*dishes)
{
    const auto chosen = co_await askForm<DishIds>(self, "DishesDialog", new DishesQuestion(*self->m_menu, self->m_draft.*dishes));
    // No answer leaves the dishes alone, while an empty set is an answer and clears them.
    if (!chosen || !self)
        co_return;
    self->m_draft.*dishes = *chosen;
    self->update();
}

Confirmation OfferForm::removal() const
{
    // Names the offer as it was opened, not as it may since have been retyped.
    return {.title = "Delete this offer?", .message = '"' + m_opened.name + "\" will stop applying to new bills.", .confirmLabel = "Delete", .danger = true};
}

#include "moc_offer_form.cpp"
