/*
 * Takes one transfer of stock between two outlets through its steps: it is sent by one, received
 * by the other, or cancelled by either. The page starts with the transfer it was given and
 * replaces it through take() when load() or step() brings a newer one. Typed quantities and chosen
 * stock items are kept apart from it, by the id of the line's item, until the status changes.
 * Sending, receiving and cancelling all end in step(), which holds the busy flag, asks for a sync
 * and counts in m_steps so that an older answer can't overwrite a newer one.
 */
#include "pages/outlets/transfer_controller.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_list.h"
#include "features/inventory/stock_texts.h"
#include "pages/dialogs/clipboard.h"
#include "pages/dialogs/dialogs.h"
#include "pages/outlets/outlet_names.h"
#include "pages/outlets/transfer_tint.h"

namespace {

// In UTF-16 units, as QString::size() counts them. The message in askAndCancel() names the number
// too, so change both together.
constexpr qsizetype longestReason = 40;

QString amountText(double qty, const QString &unit)
{
    return qtyText(qty) + ' ' + unit;
}

// What the server would put it into by itself.
bool takes(const InventoryItem *item, const TransferLine &line)
{
    // Wider than the match in targetOf(), which wants the very same unit: here it is enough that
    // unitsIn() can relate the two.
    return item && !item->deleted && unitsIn(line.unit, item->unit);
}

QString plain(const QString &name)
{
    // Makes " Paneer" and "paneer" the same name; spaces inside it still count.
    return name.trimmed().toLower();
}

}

void TransferController::start()
{
    // Has to come before update(), which builds the rows from its lines. A value of another type
    // would give an empty Transfer.
    m_transfer = m_given.value<Transfer>();
    followRestaurant();
    connect(providers().get<OutletsRepository>().get(), &OutletsRepository::changed, this, &TransferController::update);
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
    update();
}

void TransferController::update()
{
    // There are rows to fill in only while this outlet has to send or receive. Otherwise the list
    // is emptied, and facts() tells what there is to know.
    std::vector<TransferLineRow> rows;
    if (answers() || receives())
        for (const TransferLine &line : m_transfer.lines)
            rows.push_back({line.itemId, rowOf(line)});
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

QList<Outlet> TransferController::chain() const
{
    return providers().get<OutletsRepository>()->chainOf(m_restaurantId);
}

QString TransferController::nameOf(const QString &outletId, const char *otherwise) const
{
    return outletName(chain(), outletId, otherwise);
}

// The two reads are launched apart, so neither waits for the other or fails with it.
void TransferController::refresh()
{
    ::launch("The names of the outlets", providers().get<OutletsRepository>()->loadChain(m_restaurantId));
    ::launch("The transfer", load(this));
}

// A step that was taken meanwhile has the newer answer.
Task<> TransferController::load(QPointer<TransferController> self)
{
    // step() raises the count when it begins and again when it ends. A load that begins at 0 is
    // dropped if a step has begun since, and one that begins during that step, at 1, is dropped if
    // it comes back after the step has ended, at 2.
    const int before = self->m_steps;
    const Transfer transfer = co_await self->providers().get<OutletsRepository>()->transfer(self->m_restaurantId, self->m_transfer.id);
    if (self && self->m_steps == before)
        self->take(transfer);
}

// What was typed stays for as long as it is about the same step.
void TransferController::take(const Transfer &transfer)
{
    // A quantity typed for sending would otherwise turn up as the one received, because both steps
    // use the same item ids.
    if (transfer.status != m_transfer.status) {
        m_quantities.clear();
        m_targets.clear();
    }
    m_transfer = transfer;
    update();
}

QString TransferController::way() const
{
    return nameOf(m_transfer.source, "Another outlet") + " → " + nameOf(m_transfer.destination, "another outlet");
}

int TransferController::tone() const
{
    return tintOf(m_transfer.status);
}

QStringList TransferController::steps() const
{
    QStringList lines;
    const std::pair<const char *, const std::optional<TransferStep> &> all[] = {
        {"Requested", m_transfer.requested}, {"Sent", m_transfer.sent}, {"Received", m_transfer.received}, {"Cancelled", m_transfer.cancelled}};
    // In the order of a transfer's life, leaving out the steps it hasn't taken. The three texts go
    // into one call of arg(), so a "%1" in somebody's name isn't filled in.
    for (const auto &[what, step] : all)
        if (step)
            lines << QStringLiteral("%1 by %2, %3").arg(what, step->by.isEmpty() ? QStringLiteral("someone") : step->by, QDateTime::fromMSecsSinceEpoch(step->at).toString(u"d/M HH:mm"));
    return lines;
}

QStringList TransferController::notes() const
{
    QStringList lines;
    const std::pair<const char *, const std::optional<QString> &> all[] = {{"Note: ", m_transfer.note}, {"On arrival: ", m_transfer.arrivalNote}, {"Reason: ", m_transfer.reason}};
    for (const auto &[what, note] : all)
        if (note)
            lines << what + *note;
    return lines;
}

bool TransferController::needsInvoice() const
{
    // Kept in a variable because the pointers from outletWith() lead into it, while chain()
    // returns a new list each time.
    const QList<Outlet> outlets = chain();
    const Outlet *source = outletWith(outlets, m_transfer.source), *destination = outletWith(outlets, m_transfer.destination);
    // While either outlet is unknown, as before the chain has been read, the answer is no.
    return source && destination && m_transfer.status != TransferStatus::Cancelled && transferPaper(source->gstin, destination->gstin) == TransferPaper::TaxInvoice;
}

std::optional<double> TransferController::startQty(const TransferLine &line) const
{
    // What a field begins with: the sender starts from what was asked, the receiver from what was
    // sent. It is empty if the line has no such quantity.
    return answers() ? line.asked : line.sent;
}

double TransferController::typed(const TransferLine &line) const
{
    const auto text = m_quantities.constFind(line.itemId);
    // Text that typedQty() can't read counts as 0 and doesn't fall back to the start. With 5
    // asked, an untouched field gives 5 and an unreadable one 0.
    return text == m_quantities.constEnd() ? startQty(line).value_or(0) : typedQty(*text).value_or(0);
}

// The item that is kept under the same id or, in another book, under the same name.
std::optional<QString> TransferController::targetOf(const TransferLine &line) const
{
    // That there is an entry decides, not what is in it: an entry without an id means that a new
    // item was chosen, and the search below must not overrule it.
    if (const auto chosen = m_targets.constFind(line.itemId); chosen != m_targets.constEnd())
        return *chosen;
    const auto isSame = [&line](const InventoryItem &item) { return !item.deleted && item.unit == line.unit; };
    if (const InventoryItem *same = m_items->find(line.itemId); same && isSame(*same))
        return same->id;
    // The first item that fits is taken when several have the same name and unit.
    for (const InventoryItem &item : *m_items)
        if (isSame(item) && plain(item.name) == plain(line.name))
            return item.id;
    // No choice and no match. The line then goes into the item under its own id if takes() allows
    // it, or else into a new one.
    return std::nullopt;
}

QVariantMap TransferController::rowOf(const TransferLine &line) const
{
    const InventoryItem *here = m_items->find(line.itemId);
    QStringList about;
    if (line.asked)
        about << "asked " + amountText(*line.asked, line.unit);
    if (receives() && line.sent)
        about << "sent " + amountText(*line.sent, line.unit);
    if (answers() && here)
        about << "in stock " + amountText(here->qty, here->unit);
    const auto start = startQty(line);
    // What was typed is given back as it stands, so that a half-written number isn't rewritten
    // under the person's hands.
    QVariantMap row{{"name", line.name}, {"unit", line.unit}, {"detail", about.join(" · ")}, {"quantity", m_quantities.value(line.itemId, start ? qtyText(*start) : QString())}};
    if (!receives())
        return row;
    const auto target = targetOf(line);
    // Three cases: a target is looked up by its id; without one, the item under the line's id is
    // named if its unit can take the line; otherwise a new item will be made. A target that isn't
    // in the list is named by its bare id.
    const InventoryItem *into = target ? m_items->find(*target) : takes(here, line) ? here : nullptr;
    row["isNew"] = !target && !into;
    row["into"] = "Into: " + (into ? into->name : target ? *target : "a new item, " + line.name);
    return row;
}

QVariantList TransferController::facts() const
{
    QVariantList rows;
    for (const TransferLine &line : m_transfer.lines) {
        // The quantity that fits the status. A cancelled transfer shows what was sent or, if it
        // never left, what was asked: a cancelled request for 5 still shows 5.
        const double shown = (m_transfer.status == TransferStatus::Requested ? line.asked : m_transfer.status == TransferStatus::Received ? line.received : line.sent ? line.sent : line.asked).value_or(0);
        QStringList about;
        const std::pair<const char *, const std::optional<double> &> quantities[] = {{"asked ", line.asked}, {"sent ", line.sent}, {"received ", line.received}};
        for (const auto &[what, qty] : quantities)
            if (qty)
                about << what + qtyText(*qty);
        if (line.price.value_or(0) > 0)
            about << money(*line.price) + '/' + line.unit;
        const bool isShort = line.shortfall() > 0;
        if (isShort)
            about << "short " + qtyText(line.shortfall());
        rows << QVariantMap{{"label", line.name}, {"value", amountText(shown, line.unit)}, {"caption", about.join(" · ")}, {"lost", isShort}};
    }
    // Left out when nothing of value was sent. Once received, the row gives the value of what
    // arrived, and what was lost stands in the caption.
    if (m_transfer.sentValue() > 0) {
        QStringList about;
        if (m_transfer.markup > 0)
            about << "cost + " + qtyText(m_transfer.markup) + '%';
        if (m_transfer.shortValue() > 0)
            about << "short " + money(m_transfer.shortValue());
        rows << QVariantMap{{"label", "Value"}, {"value", money(m_transfer.status == TransferStatus::Received ? m_transfer.receivedValue() : m_transfer.sentValue())}, {"caption", about.join(" · ")}};
    }
    return rows;
}

bool TransferController::isUnsaved() const
{
    // The markup counts only for the sender and the arrival note only for the receiver, as those
    // are the steps that send them along.
    return !m_busy && ((answers() && !m_markup.isEmpty()) || (receives() && !m_arrivalNote.isEmpty()) || !m_quantities.isEmpty() || !m_targets.isEmpty());
}

QString TransferController::mainAction() const
{
    if (answers())
        return m_busy ? QStringLiteral("Sending…") : QStringLiteral("Send this stock");
    if (receives())
        return m_busy ? QStringLiteral("Receiving…") : QStringLiteral("Receive into stock");
    return {};
}

QString TransferController::otherAction() const
{
    // cancel() tells the same cases apart by status and side. Keep the two in step, or the
    // question won't match the button that led to it.
    switch (m_transfer.status) {
    case TransferStatus::Requested: return isSource() ? QStringLiteral("Decline the request") : QStringLiteral("Cancel the request");
    case TransferStatus::Sent: return isSource() ? QStringLiteral("Call it back") : QStringLiteral("Reject it");
    default: return {};
    }
}

QString TransferController::hint() const
{
    return m_transfer.status == TransferStatus::Sent && isSource()
        ? "On its way to " + nameOf(m_transfer.destination, "the other outlet") + ". It reaches their stock when they receive it." : QString();
}

void TransferController::setQuantity(const QString &itemId, const QString &text)
{
    m_quantities[itemId] = text;
    update();
}

void TransferController::chooseTarget(const QString &itemId)
{
    const auto line = std::ranges::find(m_transfer.lines, itemId, &TransferLine::itemId);
    // The line is handed over as a copy, because m_transfer can be replaced while the dialog is
    // open.
    if (!m_busy && mayAct() && line != m_transfer.lines.end())
        launch(pickTarget(this, *line));
}

// A new item is offered only where one would be made: what is kept under the line's id takes it otherwise.
Task<> TransferController::pickTarget(QPointer<TransferController> self, TransferLine line)
{
    // The pointers in fitting lead to the items of this list. It is kept here through the wait,
    // since m_items can get new contents meanwhile.
    const ById<InventoryItem> items = *self->m_items;
    StockPointers fitting = stockByName(items.all());
    std::erase_if(fitting, [&line](const InventoryItem *item) { return item->unit != line.unit; });
    const bool offersNew = !takes(items.find(line.itemId), line);
    const auto current = self->targetOf(line);
    QList<PickChoice> choices;
    if (offersNew)
        choices << PickChoice{.text = "A new item: " + line.name, .chosen = !current};
    for (const InventoryItem *item : fitting)
        choices << PickChoice{.text = item->name, .trailing = item->unit, .chosen = current == item->id};
    const auto picked = co_await askToPick(self, "Put " + line.name + " into", choices);
    // Closing the dialog leaves an earlier choice as it was.
    if (!picked || !self)
        co_return;
    // The entry for a new item takes the first place if it is offered. Then 0 becomes -1, a new
    // item, and 2 becomes 1, the second fitting item; without it the number stays as it is.
    const int place = *picked - int(offersNew);
    self->m_targets[line.itemId] = place < 0 ? std::nullopt : std::optional(fitting[size_t(place)]->id);
    self->update();
}

void TransferController::act()
{
    if (m_busy || !mayAct())
        return;
    // Before the inventory has been read targetOf() finds no match, and lines could go into new
    // items although fitting ones exist. If reading failed the reason is shown; while it is still
    // going on, nothing happens.
    if (receives() && !m_items.isReady())    // which of them takes what isn't known
        return m_items.failure().isEmpty() ? void() : showToast(this, m_items.failure(), ToastKind::Error);
    if (receives())
        return launch(receive(this));
    if (!answers())
        return;
    OutletsRepository::Quantities quantities;
    // All lines go along, also the untouched ones with their starting quantity and those set to 0.
    for (const TransferLine &line : m_transfer.lines)
        quantities.append({line.itemId, typed(line)});
    launch(step(this, providers().get<OutletsRepository>()->dispatch(m_restaurantId, m_transfer.id, quantities, typedQty(m_markup).value_or(0)), "sent"));
}

Task<> TransferController::receive(QPointer<TransferController> self)
{
    QStringList missing;
    // Compared with what was sent, not with what was asked. Of 10 sent, 8 typed asks for a
    // confirmation and 10 doesn't.
    for (const TransferLine &line : self->m_transfer.lines)
        if (self->typed(line) < line.sent.value_or(0))
            missing << line.name;
    const Confirmation question{.title = "Less than was sent?", .message = missing.join(", ") + " arrived short. The difference is recorded on the transfer as missing in transit.", .confirmLabel = "Receive"};
    if (!missing.isEmpty() && !co_await askToConfirm(self, question))
        co_return;
    // While the question was open the page may have been closed, another step begun, or a refresh
    // brought a status in which there is nothing to receive.
    if (!self || self->m_busy || !self->receives())
        co_return;
    // Built after the question, so that it holds what is on the page now.
    QList<OutletsRepository::Receipt> receipts;
    for (const TransferLine &line : self->m_transfer.lines)
        receipts << OutletsRepository::Receipt{line.itemId, self->typed(line), self->targetOf(line)};
    co_await step(self, self->providers().get<OutletsRepository>()->receive(self->m_restaurantId, self->m_transfer.id, receipts, self->m_arrivalNote), "received");
}

void TransferController::cancel()
{
    if (m_busy || !mayAct())
        return;
    const QString closed = QStringLiteral("Nothing has moved yet; the request is closed.");
    if (m_transfer.status == TransferStatus::Requested)
        launch(askAndCancel(this, isSource() ? Cancelling{"Decline", closed, "Decline the request?"} : Cancelling{"Cancel request", closed, "Cancel the request?"}));
    else if (m_transfer.status == TransferStatus::Sent)
        launch(askAndCancel(this, isSource() ? Cancelling{"Call back", "Everything sent goes back into this outlet's stock.", "Call the stock back?"}
                                             : Cancelling{"Reject", "Nothing comes into stock here; everything goes back to " + nameOf(m_transfer.source, "the sender") + '.', "Reject the whole transfer?"}));
}

Task<> TransferController::askAndCancel(QPointer<TransferController> self, Cancelling how)
{
    const auto tooLong = [](const QString &text) { return text.size() > longestReason ? QStringLiteral("At most 40 characters") : QString(); };
    const auto reason = co_await askForText(self, {.title = how.title, .label = "Reason (optional)", .validate = tooLong});
    // No value means that the dialog was dismissed; an empty text is an answer, as the reason is
    // optional. self is tested again after each of the two waits, and busy last, since a step may
    // have begun behind the dialogs.
    if (!reason || !self || !co_await askToConfirm(self, {.title = how.title, .message = how.message, .confirmLabel = how.confirm, .danger = true}) || !self || self->m_busy)
        co_return;
    co_await step(self, self->providers().get<OutletsRepository>()->cancel(self->m_restaurantId, self->m_transfer.id, reason->simplified()), "cancelled");
}

// After a failure the page shows how things stand now: the other outlet may have been quicker.
Task<> TransferController::step(QPointer<TransferController> self, Task<Transfer> work, const char *done)
{
    const auto busy = during(self, &TransferController::m_busy);
    // Both are fetched before the wait because the sync below has to happen even if the page is
    // closed by then.
    const auto data = self->providers().get<RestaurantDataRepository>();
    const QString restaurantId = self->m_restaurantId;
    ++self->m_steps;
    std::optional<Transfer> changed;
    std::exception_ptr failure;
    try {
        changed = co_await work;
    } catch (...) {
        failure = std::current_exception();
    }
    // Asked for after a failure too, so this device doesn't go on with stock figures that the
    // other outlet's step has overtaken.
    data->syncSoon(restaurantId);
    if (self) {
        // Has to come before refresh(): its load remembers the count at its start and would be
        // dropped if the count rose afterwards.
        ++self->m_steps;
        if (changed) {
            self->take(*changed);
            showToast(self, self->label() + ' ' + done, ToastKind::Success);
        } else {
            self->refresh();
        }
    }
    // Thrown on at the very end, after the sync and the refresh have been asked for.
    if (failure)
        std::rethrow_exception(failure);
}

// What a mail would have as its subject stands above it.
void TransferController::share()
{
    const QList<Outlet> outlets = chain();
    const Restaurant *now = restaurant();
    // Without the restaurant there is no currency for the note, so nothing is copied.
    if (!now)
        return;
    const QString subject = label() + ' ' + nameOf(m_transfer.source, "") + " → " + nameOf(m_transfer.destination, "");
    const QString note = transferNoteText(m_transfer, outletWith(outlets, m_transfer.source), outletWith(outlets, m_transfer.destination), currencySymbol(now->currencyCode()));
    copyText(this, "Transfer note", subject + "\n\n" + note);
}

TILLORA_QML_TYPE("Tillora.Pages", TransferController)
#include "moc_transfer_controller.cpp"
