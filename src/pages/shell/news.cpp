/*
 * Connects background events of the signed-in restaurant to toasts, warnings, offers and questions
 * on the shell. The connections have the shell as their context and end with it. Two things are
 * also looked at once at the start: a sign-in link that came earlier, and the mark that the data
 * was copied from another device.
 */
#include "pages/shell/news.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "features/auth/app_links.h"
#include "features/home/home_runtime.h"
#include "features/home/restaurant_news.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/notices.h"
#include "pages/menu_import/scan_news.h"
#include "pages/shell/navigation.h"
#include "pages/shell/notice_question.h"

// A link that would sign somebody in doesn't wait until this one has signed out.
static void refuseSignIns(QObject *shell, Providers &providers)
{
    AppLinks *links = providers.get<AppLinks>().get();
    // Runs for each later signal and once for a link that came before the connection was made. If
    // there is nothing to take, nothing shows.
    const auto refuse = [shell, links] {
        if (links->take())
            showToast(shell, "Tillora is already signed in on this PC. To use another account, sign out here first, then click Open in the Windows app again.",
                      ToastKind::Info, "Already signed in");
    };
    QObject::connect(links, &AppLinks::signInChanged, shell, refuse);
    QMetaObject::invokeMethod(shell, refuse, Qt::QueuedConnection);      // once its page can show notices
}

// Whoever replaces a PC by a copy of its data wants the new one to do what the old one did.
static Task<> tellOfMove(QPointer<QObject> shell, Providers &providers)
{
    const auto database = providers.get<AppDatabase>();
    // The shell is looked at after the read, as it may have gone while the database was being
    // asked.
    if (!co_await database->read([](Tx &tx) { return getValue(tx, movedKey).has_value(); }) || !shell)
        co_return;
    co_await askToConfirm(shell, {.title = "This data was copied from another device",
                                  .message = "This device now numbers its bills in a series of its own. Printing for other devices and connecting them without "
                                             "internet stay with the old one. If this device replaces it, turn both on here in Settings.",
                                  .confirmLabel = "OK", .cancel = {}});
    // The mark is cleared only after the question has returned. If the program ends while it is
    // still open, the mark stays and the question comes again.
    co_await database->transaction([](Tx &tx) { setValue(tx, movedKey, std::nullopt); });
}

void showNews(QObject *shell, Providers &providers)
{
    const auto warn = [shell](const QString &what, const QString &message) { showWarning(shell, what, message); };
    QObject::connect(providers.get<HomeRuntime>().get(), &HomeRuntime::waits, shell, warn);
    // The tone is used as an index into the array of kinds, so the order there must follow the
    // order of the values in RestaurantNews::Tone: a new tone needs its entry at the same place.
    const auto tell = [shell](RestaurantNews::Tone tone, const QString &message) {
        static constexpr ToastKind kinds[] = {ToastKind::Info, ToastKind::Success, ToastKind::Error};
        showToastLater(shell, message, kinds[tone]);             // the change to give back is still being read
    };
    QObject::connect(providers.get<RestaurantNews>().get(), &RestaurantNews::told, shell, tell);
    offerNotices(shell, providers);
    // Whether the scan could be read changes only the words of the offer. The button opens the
    // same page either way, which gets both ids to find the scan by.
    const auto tellOfMenu = [shell, navigation = providers.get<Navigation>()](const QString &restaurantId, const QString &scanId, bool isRead) {
        const auto open = [=] { navigation->push("MenuScanPage", {{"restaurantId", restaurantId}, {"scanId", scanId}}); };
        showOffer(shell, isRead ? "Your scanned menu is ready to check" : "We couldn't read your menu", isRead ? "Review" : "See why", open);
    };
    QObject::connect(providers.get<ScanNews>().get(), &ScanNews::ended, shell, tellOfMenu);
    refuseSignIns(shell, providers);
    launch("Telling that the data was copied", tellOfMove(shell, providers));
}
