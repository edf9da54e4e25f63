/*
 * Keeps carts that were put aside, either in a list on this device or on a board shared with other
 * devices. Reading merges the two places. putHeldCart and removeHeldCart choose where a change
 * goes: local ones are written at once, shared ones are queued as order changes. sendHeldCart
 * builds on them, reporting what was taken off and numbering new lines before it stores the cart.
 * HeldCartsStore runs these steps in transactions and then asks for a sync, which must come after
 * the transaction so that the queued changes are there to be sent.
 */
#include "features/selling/held_carts.h"
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "core/money/money.h"
#include "features/billing/billing_settings.h"
#include "features/billing/kitchen_changes.h"
#include "features/orders/orders_repository.h"
#include "features/selling/kitchen_slips.h"
#include "core/business_day.h"
#include "features/orders/boards.h"
#include "features/orders/number_issuing.h"
#include "features/printing/print_actions.h"
#include "features/auth/session_controller.h"
#include <QUuid>
#include <algorithm>

namespace {

QString keyOf(const QString &restaurantId)
{
    return "heldCarts/" + restaurantId;
}

// The kitchen lines decide which KOTs there are, and "kt" only supplies their times. With lines of
// KOTs 4 and 5, a time of 100 for KOT 4 alone and a cart put aside at 900, the result is 4 at 100
// and 5 at 900.
KotTimes readKots(const JsonObject &json)
{
    KotTimes kots;
    for (const qint64 number : kotNosOf(BillLine::readableIn(json.if_contains("kh"))))
        kots[number] = wholeAt(groupAt(json, "kt"), std::to_string(number)).value_or(needWhole(json, "at"));   // earlier versions kept no times
    return kots;
}

// Only the id and the time are required, and fromJson turns their absence into no cart. The other
// members have fallbacks, such as the type Billing for a name that is not known.
HeldCart readHeld(const JsonObject &json)
{
    // A broken adjustment is left out by itself and does not cost the whole cart.
    const auto adjustUnlessBroken = [](const Json &value) { return unlessMalformed([&] { return BillAdjust::fromJson(value); }); };
    // Read ahead of the rest because the next line number falls back on their count: three lines
    // without "ln" give 4.
    const QList<BillLine> lines = BillLine::readableIn(json.if_contains("i"));
    return {
        .id = needText(json, "id"),
        .at = needWhole(json, "at"),
        .cart = {
            .type = orderTypeNamed(textAt(json, "t").value_or(QString())).value_or(OrderType::Billing),
            .lines = lines,
            .adjusts = readEach(maybeList(json, "a"), adjustUnlessBroken),
            .takenOff = readEach(maybeList(json, "ao"), [](const Json &value) { return value.is_string() ? std::optional(anyText(&value)) : std::nullopt; }),
            .note = maybeText(json, "n"),
            .customer = BillCustomer::fromJson(json.if_contains("cu")),
            .linePrefix = maybeText(json, "lp").value_or(QStringLiteral("L")),
            .nextLineNo = maybeWhole(json, "ln").value_or(lines.size() + 1),
        },
        .kitchen = BillLine::readableIn(json.if_contains("kh")),
        .kots = readKots(json),
        .delivery = objectAt(json, "dd") ? std::optional(DeliveryDraft::fromJson(*objectAt(json, "dd"))) : std::nullopt,
    };
}

QList<HeldCart> readList(const std::optional<QString> &text)
{
    const auto json = text ? parseJson(text->toStdString()) : std::nullopt;
    return readEach(elementsOf(json ? &*json : nullptr), HeldCart::fromJson);
}

QList<HeldCart> localCarts(Tx &tx, const QString &restaurantId)
{
    return readList(getValue(tx, keyOf(restaurantId)));
}

void writeLocal(Tx &tx, const QString &restaurantId, const QList<HeldCart> &carts)
{
    // Stays without a value when there are no carts, so that no empty list is stored.
    std::optional<QString> text;
    if (!carts.isEmpty())
        text = QString::fromStdString(writeJson(jsonList(carts), WholeNumbers::AsIntegers));
    setValue(tx, keyOf(restaurantId), text);
}

QList<HeldCart> sharedCarts(Tx &tx, const QString &restaurantId)
{
    QList<HeldCart> carts;
    for (const auto &document : boardNow(tx, restaurantId, DocKind::heldCart)) {
        // A document that cannot be read, or that holds no cart worth keeping, is passed over and
        // does not stop the others.
        if (auto held = HeldCart::fromJson(document.value()))
            carts << *std::move(held);
    }
    return carts;
}

int dayOf(qint64 milliseconds, const HeldPlace &place)
{
    return businessDay(QDateTime::fromMSecsSinceEpoch(milliseconds), place.dayStartMinutes);
}

// Of an earlier business day, and nobody has to pay for it. Clocks differ: later ones stay.
auto isOver(qint64 now, const HeldPlace &place)
{
    // Today is worked out once, when the filter is made. If today is day 105, a cart of day 104
    // goes, while those of 105 and 106 stay; one with lines in the kitchen stays whatever its day.
    return [place, today = dayOf(now, place)](const HeldCart &held) { return held.kitchen.isEmpty() && dayOf(held.at, place) < today; };
}

auto hasId(const QString &id)
{
    return [id](const HeldCart &held) { return held.id == id; };
}

bool isShared(Tx &tx, const QString &restaurantId, const QString &id)
{
    return boardNow(tx, restaurantId, DocKind::heldCart).contains(jsonText(id));
}

// Others may change it meanwhile: the change says from what it comes.
void changeShared(Tx &tx, const QString &restaurantId, const QString &id, const std::optional<HeldCart> &seen, const HeldCart *next)
{
    // Without a next cart this is a deletion.
    OrderChange change{.kind = DocKind::heldCart, .op = next ? QStringLiteral("put") : QStringLiteral("del"), .docId = id};
    if (next)
        change.details["data"] = next->toJson();
    // What the caller saw goes before what the board holds now, because the change was made from
    // that. Only without it does the board's present copy serve as the base.
    change.details["was"] = seen ? seen->toJson() : boardDocNow(tx, restaurantId, DocKind::heldCart, id);
    queueOrderChange(tx, restaurantId, std::move(change));
}

}

std::optional<HeldCart> HeldCart::fromJson(const Json &value)
{
    if (!value.is_object())
        return std::nullopt;
    const auto held = unlessMalformed([&] { return readHeld(value.get_object()); });
    // An empty cart that still has kitchen lines is kept, since those dishes have been ordered and
    // must be billed or cancelled.
    return held && (!held->cart.isEmpty() || !held->kitchen.isEmpty()) ? held : std::nullopt;
}

// Empty members are left out, and readHeld fills in for them. isOnlyHere is not written, because
// heldCarts sets it afresh on every read.
JsonObject HeldCart::toJson() const
{
    JsonObject json{{"id", jsonText(id)}, {"at", at}, {"t", jsonText(orderTypeName(cart.type))}, {"i", jsonList(cart.lines)}};
    if (!cart.adjusts.isEmpty())
        json["a"] = jsonList(cart.adjusts);
    putText(json, "n", cart.note);
    if (cart.customer)
        json["cu"] = cart.customer->toJson();
    json["lp"] = jsonText(cart.linePrefix);
    json["ln"] = cart.nextLineNo;
    if (!kitchen.isEmpty())
        json["kh"] = jsonList(kitchen);
    if (!kots.empty()) {
        // Members of a JSON object are named by text, so the KOT numbers become strings; readKots
        // looks them up the same way.
        JsonObject &times = json["kt"].emplace_object();
        for (const auto &[number, at] : kots)
            times[std::to_string(number)] = at;
    }
    if (delivery)
        json["dd"] = delivery->toJson();
    if (!cart.takenOff.isEmpty())
        json["ao"] = jsonTexts(cart.takenOff);
    return json;
}

// Tells whether storing the cart again would change anything that matters. The id, the times and
// the line numbering are left out. Both sides are compared without their platform, as putHeldCart
// stores them so; else a cart from an app would differ from its own stored copy.
bool HeldCart::isAs(const HeldCart &other) const
{
    const auto kept = [](const HeldCart &held) {
        const Cart cart = held.cart.withoutPlatform();
        return std::tuple(cart.type, cart.lines, cart.adjusts, cart.note, cart.customer, held.kitchen, held.delivery, cart.takenOff);
    };
    return kept(*this) == kept(other);
}

QString newHeldId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

HeldPlace HeldPlace::of(const Restaurant &restaurant)
{
    return {restaurant.id, restaurant.dayStartMinutes(), BillingSettings::of(restaurant).shareHeldCarts};
}

QList<HeldCart> heldCarts(Tx &tx, const HeldPlace &place)
{
    QList<HeldCart> carts = sharedCarts(tx, place.restaurantId);
    // Counted before local carts are added, so each of those is compared with the shared ones
    // only.
    const qsizetype shared = carts.size();
    for (HeldCart &held : localCarts(tx, place.restaurantId)) {
        // Marked only where carts are meant to be shared; elsewhere it is normal for a cart to be
        // on one device.
        held.isOnlyHere = place.shared;
        // The shared copy wins: A and B on the board with B and C here give A, B and C, with B as
        // the board has it.
        if (std::none_of(carts.cbegin(), carts.cbegin() + shared, [&held](const HeldCart &other) { return other.id == held.id; }))
            carts << std::move(held);
    }
    carts.removeIf(isOver(tx.clock().milliseconds(), place));
    // The cart that was stored last comes first.
    std::ranges::sort(carts, std::greater(), &HeldCart::at);
    return carts;
}

// Also finds carts of an earlier business day, which heldCarts leaves out. The shared ones come
// first in the joined list, so here too they win over a local copy with the same id.
std::optional<HeldCart> heldCartWith(Tx &tx, const HeldPlace &place, const QString &id)
{
    const QList<HeldCart> carts = sharedCarts(tx, place.restaurantId) + localCarts(tx, place.restaurantId);
    const auto held = std::ranges::find_if(carts, hasId(id));
    return held == carts.end() ? std::nullopt : std::optional(*held);
}

bool isHeld(Tx &tx, const HeldPlace &place, const QString &id)
{
    return heldCartWith(tx, place, id).has_value();
}

std::shared_ptr<Live<QList<HeldCart>>> heldCartsProvider(Providers &providers, const Restaurant &restaurant)
{
    const HeldPlace place = HeldPlace::of(restaurant);
    const QString &id = place.restaurantId;
    const auto watch = [&] {
        // These cover both places that the query reads: the local list, and the board together
        // with changes still waiting to be sent. Without one of them a change there would not
        // show.
        const Topics topics{keyValueTopic(keyOf(id)), docsTopic(id, DocKind::heldCart), outboxTopic(id), ordersOverlay().topic(id)};
        const auto query = [place](Tx &tx) { return heldCarts(tx, place); };
        return providers.get<AppDatabase>()->watch(topics, query);
    };
    const int today = dayOf(providers.get<Clock>()->milliseconds(), place);      // tomorrow none of today's is left
    // Holds everything but the stored data that affects the result, so callers share a query only
    // if the day, its start and the sharing agree. When the day turns, the next request gets a new
    // one.
    const QString name = QStringLiteral("heldCarts/%1/%2/%3/%4").arg(id).arg(place.dayStartMinutes).arg(today).arg(place.shared);
    return providers.liveWhileUsed<QList<HeldCart>>(name, watch);
}

HeldCart putHeldCart(Tx &tx, const HeldPlace &place, HeldCart held, const std::optional<HeldCart> &seen)
{
    // An empty id means a cart that has not been stored before.
    if (held.id.isEmpty())
        held.id = newHeldId();
    // Every put renews the time, so a cart that was changed today belongs to today and moves to
    // the top.
    held.at = tx.clock().milliseconds();
    held.cart = held.cart.withoutPlatform();   // it comes back without its app, and must not cost what the app's guests pay
    // With nothing in the cart or the kitchen, storing amounts to removing. The cart is still
    // returned, with its id, though it is not stored.
    if (held.cart.isEmpty() && held.kitchen.isEmpty()) {
        removeHeldCart(tx, place, held.id, seen);
        return held;
    }
    QList<HeldCart> local = localCarts(tx, place.restaurantId);
    // Leaves the local list in any case and goes back only in the last branch below. In this way a
    // local cart moves to the board once sharing is turned on, and is not left in both places.
    const bool wasLocal = local.removeIf(hasId(held.id)) > 0;
    // A cart that was local has not been seen on the board, so what the caller saw is no base for
    // a shared change.
    const std::optional<HeldCart> sharedAs = wasLocal ? std::nullopt : seen;
    // A cart that is on the board stays there even after sharing is turned off, as other devices
    // would otherwise go on showing its old state.
    if (place.shared || sharedAs || isShared(tx, place.restaurantId, held.id))
        changeShared(tx, place.restaurantId, held.id, sharedAs, &held);
    else
        local.prepend(held);
    writeLocal(tx, place.restaurantId, local);
    return held;
}

void removeHeldCart(Tx &tx, const HeldPlace &place, const QString &id, const std::optional<HeldCart> &seen)
{
    QList<HeldCart> local = localCarts(tx, place.restaurantId);
    const bool wasLocal = local.removeIf(hasId(id)) > 0;
    if (wasLocal)
        writeLocal(tx, place.restaurantId, local);
    const std::optional<HeldCart> sharedAs = wasLocal ? std::nullopt : seen;
    // Both places are dealt with, so an id that is in each is removed from each. With sharing off
    // and no such cart on the board, nothing is queued.
    if (place.shared || sharedAs || isShared(tx, place.restaurantId, id))
        changeShared(tx, place.restaurantId, id, sharedAs, nullptr);
}

// Those that were put aside before the till heard what day it is are not of an earlier one.
static void retimeHeldCarts(Tx &tx, const HeldPlace &place)
{
    // Without a change of clock there is nothing to move, and the list is not written again.
    const auto change = clockChange(tx, "carts." + place.restaurantId);
    if (!change)
        return;
    QList<HeldCart> local = localCarts(tx, place.restaurantId);
    for (HeldCart &held : local) {
        // The cart's time and those of its KOTs go through the same change, so they keep their
        // order. Carts on the board are left alone.
        change->moves(held.at);
        for (auto &[number, at] : held.kots)
            change->moves(at);
    }
    writeLocal(tx, place.restaurantId, local);
}

void pruneHeldCarts(Tx &tx, const HeldPlace &place)
{
    // Must come before the check below: a cart stamped by the old clock could count as one of an
    // earlier day and be deleted.
    retimeHeldCarts(tx, place);
    // The earlier of the two clocks decides, so a date set too far ahead deletes nothing too soon:
    // day 9 here and day 5 by stampNow count as day 5.
    const auto isPast = isOver(std::min(stampNow(tx), tx.clock().milliseconds()), place);    // this till's date may be set wrong
    QList<HeldCart> local = localCarts(tx, place.restaurantId);
    if (local.removeIf(isPast))
        writeLocal(tx, place.restaurantId, local);
    for (const HeldCart &held : sharedCarts(tx, place.restaurantId)) {
        // The cart just judged goes along as the base, so the deletion says which state was found
        // to be over.
        if (isPast(held))
            changeShared(tx, place.restaurantId, held.id, held, nullptr);
    }
}

void tellTakenOff(Tx &tx, const HeldPlace &place, const QList<BillLine> &kitchen, const QList<BillLine> &left, const std::optional<QString> &approval)
{
    QList<BillLine> off;
    for (const KotLines &kot : kitchenChanges(kitchen, left).cancelled)
        off += kot.lines;
    // Callers need not check first whether anything was taken off.
    if (off.isEmpty())
        return;
    // The deletion has a new id that belongs to no cart: it only carries the lines that were taken
    // off and leaves every stored cart as it is.
    OrderChange change{.kind = DocKind::heldCart, .op = QStringLiteral("del"), .docId = newHeldId(), .details = {{"kh", jsonList(off)}}};   // the cart may be known on this device alone
    putText(change.details, "apv", approval);
    queueOrderChange(tx, place.restaurantId, std::move(change));
}

HeldCart sendHeldCart(Tx &tx, const HeldPlace &place, HeldCart held, const std::optional<HeldCart> &seen, const std::optional<QString> &approval)
{
    // What the kitchen had is taken from the cart as the caller saw it, or else from the store.
    // The kitchen lines in held itself are not used for this.
    const QList<HeldCart> carts = seen ? QList{*seen} : heldCarts(tx, place);
    // A cart that was not stored before has nothing to take off, so nothing is reported. This must
    // come before the store below replaces the earlier kitchen lines.
    if (const auto before = std::ranges::find_if(carts, hasId(held.id)); before != carts.end())
        tellTakenOff(tx, place, before->kitchen, held.cart.lines, approval);
    QList<BillLine> &lines = held.cart.lines;
    // A KOT number of 0 marks a line that has not been sent to the kitchen.
    const auto isNew = [](const BillLine &line) { return line.kotNo == 0; };
    if (std::ranges::any_of(lines, isNew)) {
        // All new lines share one number: lines with 4, 0 and 0 become 4, 7 and 7 if 7 is taken.
        // If no line is new, no number is used up.
        const qint64 kotNo = takeKot(tx, place.restaurantId, dayOf(tx.clock().milliseconds(), place), held.kotNos() + kotNosOf(lines), place.shared);
        for (BillLine &line : lines)
            line.kotNo = isNew(line) ? kotNo : line.kotNo;
        held.kots[kotNo] = stampNow(tx);
    }
    // From now on the kitchen has exactly what the cart has, and the next send is compared with
    // this.
    held.kitchen = lines;
    return putHeldCart(tx, place, std::move(held), seen);
}

HeldCartsStore::HeldCartsStore(Providers &providers)
    : m_database(providers.get<SessionDatabase>()), m_orders(providers.get<OrdersRepository>()), m_prints(providers.get<PrintActions>()),
      m_session(providers.get<SessionController>()), m_clock(*providers.get<Clock>())
{
}

std::shared_ptr<HeldCartsStore> HeldCartsStore::build(Providers &providers)
{
    return std::make_shared<HeldCartsStore>(providers);
}

// An order from the website is on the board of every device, and whoever bills it there goes on with this cart.
static HeldPlace placeFor(const HeldCart &held, HeldPlace place)
{
    // Can only turn sharing on. A cart without an order from the website keeps the setting of its
    // restaurant.
    place.shared |= held.delivery && held.delivery->webOrderId;
    return place;
}

Task<HeldCart> HeldCartsStore::put(HeldPlace place, HeldCart held, std::optional<HeldCart> seen)
{
    const auto self = shared_from_this();
    HeldCart kept = co_await m_database->transaction([=](Tx &tx) { return putHeldCart(tx, placeFor(held, place), held, seen); });
    // The place as given is enough even when placeFor turned sharing on: the queued change is
    // counted in tellOthers and starts the sync.
    co_await tellOthers(place);
    co_return kept;
}

Task<std::optional<HeldCart>> HeldCartsStore::keepOpen(HeldPlace place, HeldCart held, std::optional<HeldCart> seen, QString newId)
{
    const auto self = shared_from_this();
    // If the cart is no longer held, what the page has is saved under newId on this device alone,
    // and the result is still what was seen before. If it is held, it is stored only when isAs
    // finds a difference, so merely opening a cart neither renews its time nor queues a change.
    const auto keep = [=](Tx &tx) {
        if (!isHeld(tx, place, held.id))
            putHeldCart(tx, place.onThisDevice(), {.id = newId, .cart = held.cart, .kitchen = held.kitchen, .kots = held.kots, .delivery = held.delivery});
        else if (!seen || !held.isAs(*seen))
            return std::optional(putHeldCart(tx, place, held, seen));
        return seen;
    };
    std::optional<HeldCart> kept = co_await m_database->transaction(keep);
    launch("Telling other devices", tellOthers(place));          // the page has to know at once what is stored
    co_return kept;
}

Task<HeldCart> HeldCartsStore::send(HeldPlace place, HeldCart held, std::optional<HeldCart> seen, std::optional<QString> approval)
{
    const auto self = shared_from_this();
    HeldCart sent = co_await m_database->transaction([=](Tx &tx) { return sendHeldCart(tx, placeFor(held, place), held, seen, approval); });
    co_await tellOthers(place);
    co_return sent;
}

Task<> HeldCartsStore::remove(HeldPlace place, QString id)
{
    const auto self = shared_from_this();
    // No seen cart is given, so a shared deletion takes the board's present copy as its base.
    co_await m_database->transaction([=](Tx &tx) { removeHeldCart(tx, place, id); });
    co_await tellOthers(place);
}

Task<> HeldCartsStore::cancel(Restaurant restaurant, HeldCart held, std::shared_ptr<PrintHost> host, std::optional<QString> approval)
{
    const auto self = shared_from_this();
    const HeldPlace place = HeldPlace::of(restaurant);
    // Removal and report are in one transaction, so the cart cannot vanish without the cancelled
    // dishes being queued.
    const auto end = [=](Tx &tx) {
        if (!held.id.isEmpty())              // else it was billed or deleted on another device
            removeHeldCart(tx, place, held.id, held);
        // With no lines left, everything that the kitchen had counts as taken off.
        tellTakenOff(tx, place, held.kitchen, {}, approval);
    };
    co_await m_database->transaction(end);
    const KotSlip head{.at = m_clock.seconds(), .type = held.cart.type, .by = m_session->actor().name,
                       .customer = held.cart.customer ? std::optional(held.cart.customer->name) : std::nullopt, .ofSavedCart = true};
    // Started without waiting, so the caller goes on as soon as the removal is stored, however
    // long the printer takes.
    launch("Printing", printAndTell(restaurant, cancelSlips(head, held.kitchen), host));
}

// The kitchen first: where the session has expired, telling others ends it, and nothing is printed any more.
Task<> HeldCartsStore::printAndTell(Restaurant restaurant, QList<KotSlip> slips, std::shared_ptr<PrintHost> host)
{
    const auto self = shared_from_this();
    co_await m_prints->printKots(restaurant, slips, host);
    co_await tellOthers(HeldPlace::of(restaurant));
}

Task<> HeldCartsStore::prune(HeldPlace place)
{
    const auto self = shared_from_this();
    const qint64 now = m_clock.milliseconds();
    // Besides the day, this holds the hour in which the clock began to run, by its present
    // setting. At hour 100 after 2 hours it is 98, and an hour later 101 less 3 is 98 again;
    // setting the clock changes it, and the carts are pruned anew.
    const std::pair<qint64, qint64> dayAndStart(dayOf(now, place), (now - m_clock.running()) / 3'600'000);     // the clock may have been set
    // The new pair is stored before anything suspends, so a second call in the meantime finds it
    // and returns.
    if (std::exchange(m_pruned[place.restaurantId], dayAndStart) == dayAndStart)
        co_return;
    co_await m_database->transaction([=](Tx &tx) { pruneHeldCarts(tx, place); });
    co_await tellOthers(place);
}

// A cart that they see may be gone from here although nothing is shared any more.
Task<> HeldCartsStore::tellOthers(HeldPlace place)
{
    const auto self = shared_from_this();
    // Counted in a transaction of its own after the caller's has ended, so the changes just queued
    // are included.
    const qint64 waiting = co_await m_database->transaction(&pendingChangeCount);
    if (place.shared || waiting > 0)
        m_orders->syncSoon(place.restaurantId, 0);
}

QString linesChangedElsewhere(const QList<BillLine> &before, const QList<BillLine> &now)
{
    QStringList texts;
    // The same comparison is made both ways, giving for example "Added on another device: 2 × Tea.
    // Taken off on another device: 1 × Naan". A side without lines is left out, and with neither
    // the text is empty.
    for (const auto &[what, lines] : {std::pair("Added", linesBeyond(now, before)), {"Taken off", linesBeyond(before, now)}}) {
        QStringList dishes;
        for (const BillLine &line : lines)
            dishes << qtyText(line.qty) + line.unit.value_or(QString()) + QStringLiteral(" × ") + line.name;
        if (!dishes.isEmpty())
            texts << what + QStringLiteral(" on another device: ") + dishes.join(QStringLiteral(", "));
    }
    return texts.join(QStringLiteral(". "));
}

HeldCartText heldCartText(const HeldCart &held, const Restaurant &restaurant)
{
    const QList<BillLine> &lines = held.cart.lines;
    QStringList names;
    // At most two names are shown, and the rest are counted below: five lines give the first two
    // and " +3 more".
    for (const BillLine &line : lines.first(std::min(lines.size(), 2LL)))
        names << line.name;
    HeldCartText text{
        .lines = names.join(QStringLiteral(", ")),
        .count = lines.size() == 1 ? QStringLiteral("1 item") : QStringLiteral("%1 items").arg(lines.size()),
        .total = computeTotals(lines, held.cart.adjusts, BillingSettings::of(restaurant).rounding).total,
    };
    if (lines.size() > 2)
        text.lines += QStringLiteral(" +%1 more").arg(lines.size() - 2);
    if (!held.kotNos().isEmpty())
        text.kots = "KOT " + kotNosText(held.kotNos());
    // Falls back from the customer's name to the KOT numbers and then to "Guest", so the KOT text
    // has to be set before this.
    text.title = held.cart.customer ? held.cart.customer->name : text.kots.value_or(QStringLiteral("Guest"));
    return text;
}

// Reads the local lists directly, as heldCarts would mix in those from the board. Restaurants in
// except are skipped.
QStringList cartsOnlyHere(Tx &tx, const QStringList &except)
{
    QStringList names;
    for (const RestaurantRow &row : allRestaurants(tx)) {
        if (except.contains(row.id))
            continue;
        const Restaurant restaurant = Restaurant::fromRow(row);
        QList<HeldCart> carts = localCarts(tx, restaurant.id);
        // Carts that are over are not named. They are dropped from this copy only, and the stored
        // list stays as it is.
        carts.removeIf(isOver(tx.clock().milliseconds(), HeldPlace::of(restaurant)));
        for (const HeldCart &held : carts) {
            const HeldCartText text = heldCartText(held, restaurant);
            names << QStringLiteral("%1 (%2)").arg(text.title, formatPaise(text.total, currencySymbol(restaurant.currencyCode())));
        }
    }
    return names;
}
