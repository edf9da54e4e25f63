/*
 * Handles what happens at the counter after a payment. afterPayment() updates the guest display
 * and then starts the drawer task, which finds the drawer's printer, asks drawerOpensFor() about
 * its rule and reports a problem to the host if there is one.
 */
#include "features/hardware/cash_drawer.h"
#include "core/money/money.h"
#include "features/account/account.h"
#include "features/orders/bill_texts.h"
#include "features/printing/kot_routing.h"
#include <algorithm>

bool drawerOpensFor(DrawerOpens rule, const Payments &payments, const ById<MoneyAccount> &accounts)
{
    const auto opensIt = [&](const Payment &payment) {
        const MoneyAccount *account = accounts.find(payment.account);
        // The id "cash" counts even if `accounts` has no entry for it; other accounts count by
        // their kind.
        const bool isCash = payment.account == QLatin1String("cash") || (account && account->kind == AccountKind::Cash);
        // Under the Paid rule a UPI payment opens the drawer as well, but an amount put on credit
        // does not, nor does an amount of 0 or less.
        return payment.amount > 0 && (isCash || (rule == DrawerOpens::Paid && payment.account != QLatin1String("credit")));
    };
    return rule != DrawerOpens::Manual && std::ranges::any_of(payments, opensIt);
}

Task<> openDrawerAfterPayment(std::shared_ptr<PrintService> printing, QString restaurantId, Payments payments, ById<MoneyAccount> accounts,
                              std::shared_ptr<PrintHost> host)
{
    const Printers printers = co_await printing->printers(restaurantId);
    const PrinterConfig *printer = drawerPrinter(printers);
    if (!printer || !drawerOpensFor(printer->drawerOpens, payments, accounts))
        co_return;
    const std::optional<QString> problem = co_await printing->openDrawer(restaurantId);
    if (problem && host)
        host->tellProblem(*problem);
}

qint64 paidThere(const Bill &bill)
{
    // With a total of 1000, a tip of 50 and 300 put on account, this gives 750.
    return bill.total + (bill.tip ? bill.tip->amount : 0) - putOnAccount(bill);
}

[[clang::coro_wrapper]] Task<> afterPayment(std::shared_ptr<CustomerDisplay> display, std::shared_ptr<PrintService> printing, Restaurant restaurant, Bill bill,
                                            ById<MoneyAccount> accounts, std::shared_ptr<PrintHost> host)
{
    // This function is no coroutine itself, so the display changes during the call and does not
    // wait for the printer. `display` must not be null, unlike `host`.
    display->paid(bill.number, bill.cashReceived, currencySymbol(restaurant.currencyCode()), paidThere(bill));
    return openDrawerAfterPayment(printing, restaurant.id, bill.payments, accounts, host);
}
