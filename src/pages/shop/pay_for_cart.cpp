/*
 * Takes a cart through payment: begin it with the server, visit the payment page in the browser,
 * then show a sheet that tells how it ended. The sheet can ask for another try, which starts again
 * from the beginning. A payment that can't be begun ends the whole with no order.
 */
#include "pages/shop/pay_for_cart.h"
#include "core/env.h"
#include "core/network/paths.h"
#include "core/widgets/page_controller.h"
#include "features/security/app_lock_controller.h"
#include "features/shop/shop.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shop/payment_status_form.h"
#include "platform/payment_page.h"

namespace {

// Nothing when it can't be paid now; the person knows why.
Task<std::optional<ShopPayments::Start>> begin(QPointer<const QObject> page, ShopPurchase purchase)
{
    const auto payments = providersOf(page).get<ShopPayments>();
    const auto shop = providersOf(page).get<Shop>();
    try {
        // Awaited inside the try, so that what the server refuses is caught here and not by the
        // caller.
        co_return co_await whileBusy(page, QStringLiteral("Opening payment…"), payments->begin(purchase));
    } catch (const SessionOver &) {          // the page is on its way out
    } catch (const ApiException &refusal) {
        showToast(page, refusal.message, ToastKind::Error);
        // The shop is fetched anew in the background, since a coroutine can't wait inside a catch
        // block.
        if (refusal.code == u"cart-changed")
            launch("The shop", shop->refresh());
    } catch (...) {
        showToast(page, messageOf(std::current_exception()), ToastKind::Error);
    }
    co_return std::nullopt;
}

// Our server leads to the payment service. Gives why there was nothing to pay on; else empty.
Task<QString> visitPaymentPage(QPointer<const QObject> page, ShopCheckout checkout)
{
    Providers &providers = providersOf(page);
    // The hold lives until this coroutine ends, and so spans the whole visit to the browser.
    const AppLockHold open(providers.get<AppLockController>());
    const auto browser = providers.get<PaymentPage>();
    QUrl address = providers.get<Env>()->server;
    // Strict mode keeps percent escapes as they are; by default QUrl would take the percent sign
    // literally and turn %2F into %252F.
    address.setPath("/shop/pay/" + pathPart(checkout.paymentSessionId), QUrl::StrictMode);
    const bool opened = co_await whileBusy(page, QStringLiteral("Pay in the browser, then come back here."), browser->visit(address));     // nobody leaves the cart meanwhile
    co_return opened ? QString() : QStringLiteral("Could not open the browser.");
}

}

Task<> tellPaid(QPointer<const QObject> page, ShopOrder order)
{
    co_await askForm<PaymentEnd>(page, "PaymentStatusSheet", new PaymentStatusForm({.paid = order}, {}));
}

// Gives the paid order, or nothing if the payment didn't begin, the page closed, or the sheet
// ended without one.
Task<std::optional<ShopOrder>> payForCart(QPointer<const QObject> page, ShopPurchase purchase)
{
    while (page) {
        const auto start = co_await begin(page, purchase);
        if (!start || !page)
            break;
        // A start that is already paid skips the browser. If the browser didn't open, the sheet
        // still shows, with the reason.
        const QString failure = start->paid ? QString() : co_await visitPaymentPage(page, start->checkout);
        if (!page)
            break;
        const auto end = co_await askForm<PaymentEnd>(page, "PaymentStatusSheet", new PaymentStatusForm(*start, failure));
        if (!end || !end->tryAgain)
            co_return end ? end->paid : std::nullopt;
        // The next try expects the total that this checkout gave, not the one the cart was first
        // sent with.
        purchase.expectTotal = start->checkout.total;
    }
    co_return std::nullopt;
}
