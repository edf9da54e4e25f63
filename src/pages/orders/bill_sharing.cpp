#include "pages/orders/bill_sharing.h"
#include "core/async/on_worker.h"
#include "core/db/session_database.h"
#include "core/downloads.h"
#include "core/widgets/page_controller.h"
#include "features/account/restaurant_profile.h"
#include "features/data/records.h"
#include "features/printing/bill_extras.h"
#include "features/printing/logo_store.h"
#include "features/printing/receipt_settings.h"
#include "features/selling/shared_bill.h"
#include "pages/dialogs/dialogs.h"
#include <QBuffer>
#include <QClipboard>
#include <QGuiApplication>

// A bill without its logo is still a bill.
static Task<QByteArray> logoOf(std::shared_ptr<LogoStore> logos, Restaurant restaurant)
{
    const std::optional<QString> key = RestaurantProfile::of(restaurant).logoKey;
    if (!key || !ReceiptSettings::billShows(restaurant, "logo"))
        co_return QByteArray();
    try {
        co_return co_await logos->bytes(restaurant.id, *key);
    } catch (const AppException &) {
        co_return QByteArray();
    }
}

Task<> shareBill(const QObject *page, Restaurant restaurant, Bill bill)
{
    const QPointer<const QObject> here(page);
    Providers &providers = providersOf(page);
    const auto database = providers.get<SessionDatabase>();
    const auto logos = providers.get<LogoStore>();
    const auto read = [=, clock = *providers.get<Clock>()](Tx &tx) {
        return SharedBill{.restaurant = restaurant, .bill = bill, .accounts = allRecords<MoneyAccount>(tx, restaurant.id),
                          .loyalty = receiptLoyalty(tx, clock, restaurant, bill)};
    };
    const SharedBill shared = co_await database->transaction(read);
    const QByteArray logo = co_await logoOf(logos, restaurant);
    const QByteArray png = co_await onWorker([shared, logo] {
        QBuffer bytes;
        bytes.open(QBuffer::WriteOnly);
        shared.picture(QImage::fromData(logo)).save(&bytes, "PNG");
        return bytes.data();
    });
    if (!here)
        co_return;
    const QString path = saveFile(png, shared.fileName());
    QGuiApplication::clipboard()->setText(shared.text());
    showToast(here, "The bill's picture is saved to " + path + ". Its text is copied: paste it into a message.", ToastKind::Success);
}
