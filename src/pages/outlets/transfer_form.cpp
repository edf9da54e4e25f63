/*
 * Edits a draft of stock that this outlet sends to another one, or requests from it. Each edit
 * changes m_draft and then calls update(), which builds the shown rows anew from it. Picking and
 * loading are coroutines that hold a QPointer, and after each wait they check that the form is
 * still there and, where it matters, that the same outlet is still chosen. Once the server has
 * answered, stored() compares its transfer with the draft, because every try goes out under the
 * same id.
 */
#include "pages/outlets/transfer_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_list.h"
#include "features/inventory/stock_texts.h"
#include "pages/outlets/outlet_names.h"

namespace {

// Text that gives no quantity counts as 0, and a line that is 0 after rounding is left out. The
// result can thus be shorter than draft.lines, or empty.
OutletsRepository::Quantities quantitiesOf(const TransferDraft &draft)
{
    OutletsRepository::Quantities quantities;
    for (const TransferDraftLine &line : draft.lines)
        if (const double qty = round3(typedQty(line.quantity).value_or(0)); qty > 0)
            quantities.append({line.itemId, qty});
    return quantities;
}

// Whether the server has it as it was typed.
bool isAs(const Transfer &transfer, const TransferDraft &draft)
{
    OutletsRepository::Quantities quantities;
    for (const TransferLine &line : transfer.lines)
        quantities.append({line.itemId, (line.asked ? line.asked : line.sent).value_or(0)});
    // The other outlet is the destination of what is sent and the source of what is requested, so
    // either end may match. The markup counts only for a transfer that did not begin as a request.
    return quantities == quantitiesOf(draft) && (transfer.source == draft.outletId || transfer.destination == draft.outletId)
        && (transfer.requested || transfer.markup == typedQty(draft.markup).value_or(0));
}

}

void TransferForm::start()
{
    followRestaurant();
    connect(providers().get<OutletsRepository>().get(), &OutletsRepository::changed, this, &TransferForm::update);
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
    ::launch("The outlets", providers().get<OutletsRepository>()->loadChain(m_restaurantId));
}

void TransferForm::update()
{
    std::vector<TransferDraftRow> rows;
    for (const TransferDraftLine &line : m_draft.lines) {
        // Null while requesting, so such a row has no stock detail and is never low. While
        // sending, 5 in stock and 8 typed makes it low; an empty quantity counts as 0.
        const InventoryItem *item = itemHere(line.itemId);
        rows.push_back({line.itemId, {{"name", line.name}, {"unit", line.unit}, {"quantity", line.quantity},
                                      {"detail", item ? "In stock " + qtyText(item->qty) + ' ' + item->unit : QString()},
                                      {"low", item && item->qty < typedQty(line.quantity).value_or(0)}}});
    }
    m_rows.show(std::move(rows));
    FormOf::update();
}

QList<Outlet> TransferForm::chain() const
{
    return providers().get<OutletsRepository>()->chainOf(m_restaurantId);
}

QVariantMap TransferForm::outlet() const
{
    const QList<Outlet> outlets = chain();
    const Outlet *other = outletWith(outlets, m_draft.outletId);
    if (!other)
        return {};
    QStringList about;
    if (other->isKitchen)
        about << "Central kitchen";
    if (other->gstin)
        about << "GSTIN " + *other->gstin;
    return {{"name", other->name}, {"detail", about.join(" · ")}};
}

bool TransferForm::needsInvoice() const
{
    // Held in a local because the two pointers are looked up in it and must not outlive it.
    const QList<Outlet> outlets = chain();
    const Outlet *here = outletWith(outlets, m_restaurantId), *other = outletWith(outlets, m_draft.outletId);
    // False as long as either outlet is unknown, for example before the chain has been loaded.
    return here && other && transferPaper(here->gstin, other->gstin) == TransferPaper::TaxInvoice;
}

void TransferForm::chooseOutlet()
{
    // One picker at a time: pickOutlet() holds this flag while it runs, so a second tap does
    // nothing.
    if (!m_choosing)
        launch(pickOutlet(this));
}

Task<> TransferForm::pickOutlet(QPointer<TransferForm> self)
{
    const auto choosing = during(self, &TransferForm::m_choosing);
    if (!hasOthers(self->chain()))           // they weren't there when the page opened
        co_await self->providers().get<OutletsRepository>()->loadChain(self->m_restaurantId);
    if (!self)
        co_return;
    QList<Outlet> others = self->chain();
    others.removeIf([](const Outlet &outlet) { return outlet.isThis; });
    // False sorts before true, so central kitchens come first and names decide after that: (false,
    // "Main") comes before (true, "Airport"). The choices are made in this same order, since the
    // answer is an index into others.
    std::ranges::sort(others, {}, [](const Outlet &outlet) { return std::pair(!outlet.isKitchen, outlet.name); });
    QList<PickChoice> choices;
    for (const Outlet &outlet : others)
        choices << PickChoice{.text = outlet.name, .trailing = outlet.isKitchen ? "Central kitchen" : "", .chosen = outlet.id == self->m_draft.outletId};
    const auto picked = co_await askToPick(self, self->m_sends ? "Send to" : "Request from", choices);
    if (!picked || !self || others[*picked].id == self->m_draft.outletId)
        co_return;
    self->m_draft.outletId = others[*picked].id;
    // Requested items come from the other outlet's list, so with a new outlet the lines go and its
    // list is loaded. Lines to send are this outlet's own stock and stay.
    if (!self->m_sends) {
        self->m_draft.lines.clear();
        self->retry();
    }
    self->update();
}

void TransferForm::retry()
{
    launch(loadItems(this, m_draft.outletId));
}

// Another outlet may be chosen meanwhile.
Task<> TransferForm::loadItems(QPointer<TransferForm> self, QString outletId)
{
    // Without m_offered canAdd() is false for a request, so nothing can be added from the former
    // outlet's list while this one loads.
    self->m_offered.reset();
    self->m_error.clear();
    self->m_loading = true;
    emit self->changed();
    std::optional<QList<OutletsRepository::Item>> items;
    // Kept in a local, as the form may be gone by the time the call fails.
    QString error;
    try {
        items = co_await self->providers().get<OutletsRepository>()->itemsOf(self->m_restaurantId, outletId);
    } catch (...) {
        error = messageOf(std::current_exception());
    }
    // If B was chosen while A's list was loading, A's answer is dropped here. It leaves m_loading
    // alone too, which now belongs to the load for B.
    if (!self || self->m_draft.outletId != outletId)
        co_return;
    // After a failure items is still empty, so m_offered stays unset and the error says why.
    self->m_offered = items;
    self->m_error = error;
    self->m_loading = false;
    emit self->changed();
}

void TransferForm::add()
{
    if (canAdd())
        launch(pickItem(this));
}

Task<> TransferForm::pickItem(QPointer<TransferForm> self)
{
    // Filled in step with choices, so that the index picked finds its line here.
    QList<TransferDraftLine> offered;
    QList<PickChoice> choices;
    const auto offer = [&](const QString &id, const QString &name, const QString &unit, const QString &trailing) {
        // An item already in the draft isn't offered again. This keeps one line per item, which
        // setQuantity() and drop() count on when they go by the id.
        if (std::ranges::find(self->m_draft.lines, id, &TransferDraftLine::itemId) != self->m_draft.lines.end())
            return;
        offered << TransferDraftLine{id, name, unit};
        choices << PickChoice{.text = name, .trailing = trailing};
    };
    if (self->m_sends) {
        const ById<InventoryItem> items = *self->m_items;
        for (const InventoryItem *item : stockByName(items.all()))
            offer(item->id, item->name, item->unit, qtyText(item->qty) + ' ' + item->unit);
    } else {
        // Set by now, because add() goes on only if canAdd(), and for a request that means the
        // list is there.
        for (const OutletsRepository::Item &item : *self->m_offered)
            offer(item.id, item.name, item.unit, item.unit);
    }
    const QString outletId = self->m_draft.outletId;
    const auto picked = co_await askToPick(self, self->m_sends ? "Add an item" : "Request an item", choices);
    // A request's outlet may have changed while the picker was open; the picked item would then be
    // from the wrong list. When sending, the items are this outlet's own, so the change doesn't
    // matter.
    if (!picked || !self || (!self->m_sends && self->m_draft.outletId != outletId))
        co_return;
    self->m_draft.lines << offered[*picked];
    self->update();
}

void TransferForm::setQuantity(const QString &itemId, const QString &text)
{
    for (TransferDraftLine &line : m_draft.lines)
        if (line.itemId == itemId)
            line.quantity = text;
    update();
}

void TransferForm::drop(const QString &itemId)
{
    m_draft.lines.removeIf([&](const TransferDraftLine &line) { return line.itemId == itemId; });
    update();
}

bool TransferForm::maySave()
{
    if (!canSend() || !may("stock", "move stock between outlets"))
        return false;
    // canSend() only asks for an outlet and a line. Lines that are all blank or zero get past it
    // and are stopped here, with a message.
    const bool hasSome = !quantitiesOf(m_draft).isEmpty();
    if (!hasSome)
        showToast(this, "Enter a quantity for at least one item.", ToastKind::Error);
    return hasSome;
}

Task<QVariant> TransferForm::store(TransferDraft draft)
{
    const auto outlets = providers().get<OutletsRepository>();
    const auto data = providers().get<RestaurantDataRepository>();
    // A copy in the coroutine's own frame, so that the guard below can use it after the wait
    // without touching the form.
    const QString here = m_restaurantId;
    const OutletsRepository::NewTransfer content{.id = m_id, .outletId = draft.outletId, .quantities = quantitiesOf(draft), .markup = typedQty(draft.markup).value_or(0), .note = draft.note};
    if (!m_sends)
        co_return QVariant::fromValue(co_await outlets->request(here, content));
    // Runs however the scope is left, by an exception as well: the server may have moved the stock
    // even though its answer never came. A request returns earlier and doesn't sync.
    const auto sync = qScopeGuard([&] { data->syncSoon(here); });            // also when only the answer gets lost
    co_return QVariant::fromValue(co_await outlets->send(here, content));
}

void TransferForm::stored(const QVariant &result)
{
    const Transfer transfer = result.value<Transfer>();
    const QString name = outlet().value("name").toString();
    // Say a first try with 5 got through but its answer was lost, and the user then typed 8. The
    // transfer that comes back still says 5, so the user is warned and differs() passes it on.
    const bool isAsTyped = isAs(transfer, m_draft);
    if (isAsTyped)
        showToast(this, (m_sends ? "" : "Request ") + transfer.label() + " sent to " + name, ToastKind::Success);
    else
        showToast(this, transfer.label() + " was sent already, and not as you see it here", ToastKind::Warning);
    FormOf::stored(true);
    if (!isAsTyped)
        emit differs(result);
}

TILLORA_QML_TYPE("Tillora.Pages", TransferForm)
#include "moc_transfer_form.cpp"
