/*
 * Prints a trial bill or KOT on one printer and tells the person how it went. The money accounts
 * are read first, because the UPI id on the sample is worked out from them and the restaurant.
 */
#include "pages/settings/print_sample.h"
#include "core/db/session_database.h"
#include "core/widgets/page_controller.h"
#include "features/account/restaurant_profile.h"
#include "features/auth/session_controller.h"
#include "features/billing/payment.h"
#include "features/data/records.h"
#include "features/printing/print_service.h"
#include "pages/dialogs/dialogs.h"

Task<bool> printSample(const QObject *page, Restaurant restaurant, PrinterConfig printer, Menu menu, bool master)
{
    // The page may close during the waits, so the last toast goes through this pointer. What is
    // needed from the providers is fetched before the first wait ends.
    const QPointer<const QObject> here(page);
    Providers &providers = providersOf(page);
    const auto printing = providers.get<PrintService>();
    const QString by = providers.get<SessionController>()->actor().name;
    showToast(page, "Printing a test on " + printer.name + "…");
    const auto read = [id = restaurant.id](Tx &tx) { return allRecords<MoneyAccount>(tx, id); };
    const ById<MoneyAccount> accounts = co_await providers.get<SessionDatabase>()->transaction(read);
    TestPrint test{.by = by, .upiId = upiIdFor(restaurant, accounts), .master = master};
    if (test.upiId)
        test.upiAccount = RestaurantProfile::of(restaurant).upiAccount;
    const std::optional<QString> problem = co_await printing->sample(printer, restaurant, menu, test);
    // A printer with the Master role is named as such even when the caller didn't ask for the
    // master KOT.
    const bool isMaster = master || printer.role == PrinterRole::Master;
    const QString what = isMaster ? "Sample Master KOT" : printer.role == PrinterRole::Bill ? "Sample bill" : "Sample KOT";
    showToast(here, problem.value_or(what + " sent to " + printer.name), problem ? ToastKind::Error : ToastKind::Success);
    co_return !problem;
}
