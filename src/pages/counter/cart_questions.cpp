/*
 * Asks the cashier about one thing on an open bill and puts the answer into its cart. The
 * questions are coroutines that take their arguments by value, because these must last through the
 * wait for the dialog. The flow is held for that time, but the page may go, so it is tested before
 * a toast or a notice. A dialog that gives no answer leaves the bill as it was. Removals end in
 * offerUndo(), which shows a notice with the way back.
 */
#include "pages/counter/cart_questions.h"
#include "features/billing/billing_settings.h"
#include "features/data/live_records.h"
#include "features/selling/cart_edits.h"
#include "features/selling/cart_notes.h"
#include "pages/dialogs/dialogs.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/security/pin_questions.h"

namespace {

// The dialog is told that the removal can be undone, so a caller has to follow a yes with
// offerUndo(), as both callers here do.
Task<bool> isSureToRemove(Page page, RemovalQuestion question)
{
    co_return co_await askToConfirm(page, {.title = question.title, .message = question.message, .confirmLabel = "Remove", .danger = true, .undoable = true});
}

}

void offerUndo(const Page &page, const Flow &flow, const QString &text, Undo undo)
{
    // With no page left or nothing to undo, no notice is shown and the change simply stands.
    QObject *notice = page && undo ? showUndo(page, text, std::move(undo)) : nullptr;
    // The notice goes when the bill is closed, so its undo can't be used on a bill that was left.
    // As the notice is the receiver, the connection ends with it if it goes first.
    if (notice)
        QObject::connect(flow.get(), &BillFlow::closed, notice, &QObject::deleteLater);
}

Task<> askPlatformOrder(Page page, Flow flow)
{
    co_await pause(0);                       // until the question after the app has given the focus back
    // Read after the pause, as the platform may have been taken off meanwhile.
    const std::optional<BillPlatform> platform = flow->cart().platform;
    if (!platform)
        co_return;
    const auto number = co_await askText(page, {.title = platform->name + " order number",
                                                .label = "From the " + platform->name + " app, for matching payouts",
                                                .initial = platform->orderNo,
                                                .mayEmpty = true});
    // An empty text is an answer too, and takes the old number off; only a missing answer changes
    // nothing.
    if (number)
        setPlatformOrderNo(*flow, *platform, *number);
}

Task<> askCartCustomer(Page page, Flow flow)
{
    const std::optional<BillCustomer> now = flow->cart().customer;
    // The choice of no customer is offered only when the bill has one to take off.
    const auto choice = co_await askCustomer(page, flow->restaurant(),
                                             {.title = "Customer", .noneLabel = now ? std::optional(QStringLiteral("No customer")) : std::nullopt},
                                             now ? now->id : QString());
    if (choice)
        flow->takeCustomer(*choice);
}

Task<> askPoints(Page page, Flow flow, CartPoints points)
{
    if (points.most == 0)
        co_return;
    const LoyaltySettings settings = LoyaltySettings::of(flow->restaurant());
    // Starts with the points in use, or else with the most that can be used: with 0 used and 240
    // allowed, the field says 240.
    const auto typed = co_await askText(page, {.title = "Use points",
                                               .label = QStringLiteral("Points (%1–%2)").arg(settings.minRedeem).arg(points.most),
                                               .initial = QString::number(points.used > 0 ? points.used : points.most),
                                               .action = "Use",
                                               .suggestions = {QString::number(points.most)}});
    if (!typed)
        co_return;
    bool isWhole = false;
    // Cut down to the most before the check: with 300 allowed, 500 becomes 300. Text such as 12.5,
    // or a number too large for qint64, clears isWhole and is refused below.
    const qint64 wanted = std::min(typed->toLongLong(&isWhole), points.most);
    if (!isWhole || wanted < 0) {
        if (page)
            showToast(page, QStringLiteral("Enter whole points"), ToastKind::Error);
        co_return;
    }
    // Takes the cart as it is after the wait. A number below the minimum gets the hint as well; 0
    // doesn't, because it just takes the points off.
    flow->setCart(usePoints(flow->cart(), settings, wanted));
    if (page && wanted > 0 && wanted < settings.minRedeem)
        showToast(page, QStringLiteral("At least %1 points can be used at once").arg(settings.minRedeem));
}

Task<> askLineQuantity(Page page, Flow flow, BillLine line)
{
    // Fetched before the question, since it needs the page, which may be gone afterwards.
    const auto menu = menuProvider(providersOf(page), flow->restaurant().id);
    const auto quantity = co_await askQuantity(page, line.name, line.unit.value_or("qty"), line.qty);
    // Stock only stops an increase: with 3 on the line and the dish run out, 2 is accepted and 4
    // is not.
    if (quantity && *quantity > line.qty && isOutOfStock(line, menu->valueOr(Menu::empty()))) {
        if (page)
            showToast(page, line.name + " is out of stock");
    } else if (quantity) {
        flow->edit(&Cart::orderQty, line.id, *quantity);
    }
}

Task<> askLineNote(Page page, Flow flow, BillLine line)
{
    const auto note = co_await askText(page, {.title = "Item note",
                                              .label = "e.g. less spicy, no onion",
                                              .initial = line.note.value_or(QString()),
                                              .suggestions = BillingSettings::of(flow->restaurant()).notePresets,
                                              .appends = true,
                                              .mayEmpty = true});
    // An empty note is accepted as an answer, so the old one can be cleared this way.
    if (note)
        flow->edit(&Cart::setLineNote, line.id, *note);
}

Task<> askLineRemoval(Page page, Flow flow, BillLine line)
{
    if (co_await isSureToRemove(page, removeLineAsk(line)))
        offerUndo(page, flow, "Removed " + line.name, removeLine(flow, line));
}

void takeLineOff(const Page &page, const Flow &flow, const BillLine &line)
{
    // removeLine() runs first, as an argument, and gives the function that undoes it. The line is
    // therefore off the bill even when no notice can be shown.
    offerUndo(page, flow, "Removed " + line.name, removeLine(flow, line));
}

Task<> askCartTip(Page page, Flow flow)
{
    const auto choice = co_await askTip(page, flow->restaurant(), {.tip = flow->cart().tip, .staff = flow->defaultTipStaff(), .total = flow->totals().total});
    if (choice)
        flow->edit(&Cart::withTip, choice->tip);
}

Task<> askCartNote(Page page, Flow flow)
{
    // Changes the wording only; either way the text goes into the cart's note.
    const bool isKot = flow->is<TableKot>();
    const auto note = co_await askText(page, {.title = isKot ? "KOT note" : "Bill note",
                                              .label = isKot ? "For the kitchen" : "Bill reference, e.g. PO number",
                                              .initial = flow->cart().note.value_or(QString()),
                                              .mayEmpty = true});
    if (note)
        flow->edit(&Cart::setNote, *note);
}

Task<> askCartAdjust(Page page, Flow flow, AdjustSource source)
{
    // The PIN is for discounts: the check of the source comes first, so a charge never asks for
    // one.
    if (source == AdjustSource::Discount && !co_await requirePin(page, PinAction::Discount))
        co_return;
    if (const auto adjust = co_await askAdjust(page, flow->restaurant(), source))
        flow->edit(&Cart::addAdjust, *adjust);
}

Task<> askAdjustRemoval(Page page, Flow flow, int place)
{
    // Copied before the wait, because the question needs its name and the removal gets it along
    // with the place. A place outside the list gives an empty adjust here instead of failing.
    const BillAdjust adjust = flow->cart().adjusts.value(place);
    if (co_await isSureToRemove(page, removeAdjustAsk(adjust)))
        offerUndo(page, flow, "Removed " + adjust.name, removeAdjust(flow, place, adjust));
}
