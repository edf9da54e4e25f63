/*
 * Lists the saved carts, and lets one be taken up again or deleted. showCarts() builds all rows
 * anew whenever the carts or customers change or a minute passes. Clicks bring only an id, which
 * cartWith() looks up in the live list, so a cart that has gone meanwhile is left alone. Deleting
 * runs in removeNow(), which asks, gets approval where the kitchen is concerned, and looks the
 * cart up again after the waits.
 */
#include "pages/counter/dialogs/held_cart_form.h"
#include "core/minutes.h"
#include "core/money/money.h"
#include "core/time_of_day.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/selling/cart_edits.h"
#include "pages/dialogs/dialogs.h"
#include "pages/security/pin_questions.h"
#include "pages/shell/user_interface.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include <algorithm>

Task<std::optional<HeldCart>> askHeldCart(const QObject *page, Restaurant restaurant, QString openId)
{
    co_return co_await askForm<HeldCart>(page, "HeldCartDialog", new HeldCartForm(std::move(restaurant), std::move(openId)));
}

QString heldAgo(qint64 at, const QDateTime &now)
{
    const QDateTime then = QDateTime::fromMSecsSinceEpoch(at);
    // Whole minutes, rounded down: 59 seconds give 0 and "just now", 150 minutes give "2 h ago",
    // and from 1440 minutes on the date shows. A time ahead of the clock falls under "just now"
    // too.
    const qint64 minutes = then.secsTo(now) / 60;
    if (minutes < 1)
        return QStringLiteral("just now");
    if (minutes < 60)
        return QString::number(minutes) + " min ago";
    return minutes < 24 * 60 ? QString::number(minutes / 60) + " h ago" : QLocale::c().toString(then, "MMM d");
}

void HeldCartForm::start()
{
    m_carts = heldCartsProvider(providers(), m_restaurant);
    m_customers = customersProvider(providers(), m_restaurant.id);
    // Customers are watched as well, because the rows show them as they are now and not as they
    // were when the cart was saved.
    for (const LiveBase *shown : std::initializer_list<const LiveBase *>{m_carts.get(), m_customers.get()})
        connect(shown, &LiveBase::changed, this, &HeldCartForm::showCarts);
    // The ages in the rows grow old even when no record changes.
    connect(providers().get<Minutes>().get(), &Minutes::passed, this, &HeldCartForm::showCarts);
    showCarts();
}

void HeldCartForm::showCarts()
{
    static const QList<HeldCart> none;
    const QDateTime now = providers().get<Clock>()->now();
    std::vector<HeldCartRow> rows;
    const ById<Customer> customers = m_customers->valueOr({});
    // A copy on purpose: the customer is replaced in it below, and the live record must stay as it
    // is.
    for (HeldCart held : m_carts->valueOr(none)) {
        if (held.id == m_openId)
            continue;
        if (auto &customer = held.cart.customer)
            customer = customerAsNow(*customer, customers.find(customer->id));
        const HeldCartText text = heldCartText(held, m_restaurant);
        QStringList details{orderTypeLabel(held.cart.type)};
        if (text.kots && held.cart.customer)         // else they are the title
            details << *text.kots;
        if (text.kots)
            details << QStringLiteral("with the kitchen");
        if (held.isOnlyHere)
            details << QStringLiteral("on this device only");
        details << text.count << heldAgo(held.at, now);
        // The kitchen comes first: a cart that has both slips and a customer gets the kitchen
        // icon.
        rows.push_back({.id = held.id, .icon = text.kots ? "kitchen" : held.cart.customer ? "customer" : "saved", .title = text.title,
                        .lines = text.lines, .details = details.join(QStringLiteral(" · ")),
                        .total = formatPaise(text.total, currencySymbol(m_restaurant.currencyCode()))});
    }
    m_rows.show(std::move(rows));
}

QString HeldCartForm::about() const
{
    // The arguments go by number, not by place in the text: %2 is the time at which the day
    // starts, %3 is "Tap" or "Click".
    return QStringLiteral("%1. %3 one to finish the bill. Saved carts are cleared when the business day ends (%2). What the kitchen has stays until it is billed.")
        .arg(HeldPlace::of(m_restaurant).shared ? "Shared with all your devices" : "Kept on this device", timeOfDay(m_restaurant.dayStartMinutes()),
             providers().get<UserInterface>()->isTouch() ? "Tap" : "Click");
}

// Gives a copy, which stays good when the live list changes during a wait. The open cart isn't
// left out here, only in the rows.
std::optional<HeldCart> HeldCartForm::cartWith(const QString &id) const
{
    const QList<HeldCart> carts = m_carts->valueOr({});
    const auto held = std::ranges::find(carts, id, &HeldCart::id);
    return held == carts.end() ? std::nullopt : std::optional(*held);
}

void HeldCartForm::pick(const QString &id)
{
    if (const auto held = cartWith(id))
        emit answered(QVariant::fromValue(*held));
}

void HeldCartForm::remove(const QString &id)
{
    if (const auto held = cartWith(id))
        launch(removeNow(this, *held));
}

Task<> HeldCartForm::removeNow(QPointer<HeldCartForm> form, HeldCart held)
{
    const HeldCartText text = heldCartText(held, form->m_restaurant);
    const QString what = text.count + ", " + formatPaise(text.total, currencySymbol(form->m_restaurant.currencyCode())) + ". ";
    Confirmation question{.title = "Delete this saved cart?", .message = what + "It cannot be brought back.", .confirmLabel = "Delete", .danger = true};
    // With slips in the kitchen it is an order that is cancelled. The question is assigned whole,
    // which empties its message, so that is set afterwards.
    if (text.kots) {
        question = {.title = "Cancel this order?", .confirmLabel = "Cancel order", .cancel = "Keep order", .danger = true};
        question.message = what + "The kitchen has " + *text.kots + ": a CANCELLED slip is printed. It cannot be brought back.";
    }
    // The form is checked after the wait, since the page can close while the question is open.
    if (!co_await askToConfirm(form, question) || !form)
        co_return;
    // The cashier agreed to a text that names certain slips. If the cart has others now, the
    // question is asked again with the new ones; a cart that is gone is caught by the last lookup.
    if (const auto asked = form->cartWith(held.id); asked && asked->kotNos() != held.kotNos())
        co_return co_await removeNow(form, *asked);  // the kitchen got it meanwhile
    const bool mayEdit = form->m_restaurant.canEditKot();
    std::optional<QString> approval;
    // Without slips the confirmation is enough. With them, whoever may edit slips gives a PIN, and
    // anybody else needs a manager, whose approval is kept to go along with the cancelling.
    const bool isSure = !text.kots ? true : mayEdit ? co_await requirePin(form, PinAction::KotEdit)
                                                    : (approval = co_await askManagerApproval(form, ApprovalAct::ChangeKot, form->m_restaurant.id)).has_value();
    // Looked up once more because the PIN or approval may have taken a while; the cart as it is
    // now is cancelled, not the copy from the start.
    if (const auto now = isSure && form ? form->cartWith(held.id) : std::nullopt)   // somebody may have billed it meanwhile
        co_await form->providers().get<HeldCartsStore>()->cancel(form->m_restaurant, *now, pagePrintHost(form), approval);
}

TILLORA_QML_TYPE("Tillora.Pages", HeldCartForm)
#include "moc_held_cart_form.cpp"
