/*
 * Gathers what a customer gets to see of a bill and passes it on, either as a saved picture with
 * its text on the clipboard or as a message to their phone. sharedBill() reads the data for both
 * ways. offerToSend() only puts up an offer and returns; sendBill() starts when the offer is
 * taken. Pages are held weakly and tested after the waits.
 */
#include "pages/orders/bill_sharing.h"
#include "core/async/on_worker.h"
#include "core/db/session_database.h"
#include "core/downloads.h"
#include "core/widgets/page_controller.h"
#include "features/account/restaurant_profile.h"
#include "features/billing/bill_content.h"
#include "features/billing/billing_settings.h"
#include "features/data/records.h"
#include "features/delivery/delivery_money.h"
#include "features/printing/bill_extras.h"
#include "features/printing/logo_store.h"
#include "features/printing/receipt_settings.h"
#include "features/selling/cart_edits.h"
#include "features/selling/shared_bill.h"
#include "features/tables/running_tables.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/message_customer.h"
#include "pages/dialogs/notices.h"
#include "pages/shell/navigation.h"
#include <QBuffer>
#include <QClipboard>
#include <QGuiApplication>

// A bill without its logo is still a bill.
static Task<QByteArray> logoOf(std::shared_ptr<LogoStore> logos, Restaurant restaurant)
{
    const std::optional<QString> key = RestaurantProfile::of(restaurant).logoKey;
    // Nothing is fetched when there is no logo or the bill is set not to show it.
    if (!key || !ReceiptSettings::billShows(restaurant, "logo"))
        co_return QByteArray();
    try {
        // Awaited inside the try, because a failure comes out at the co_await. An AppException
        // ends as empty bytes; other exceptions go on to the caller.
        co_return co_await logos->bytes(restaurant.id, *key);
    } catch (const AppException &) {
        co_return QByteArray();
    }
}

static Task<SharedBill> sharedBill(const QObject *page, Restaurant restaurant, Bill bill)
{
    Providers &providers = providersOf(page);
    // Reads in one transaction and captures copies. Money paid ahead is summed only for an unpaid
    // bill and is 0 otherwise.
    const auto read = [=](Tx &tx) {
        return SharedBill{.restaurant = restaurant, .bill = atItsTable(tx, restaurant.id, bill), .accounts = allRecords<MoneyAccount>(tx, restaurant.id),
                          .loyalty = receiptLoyalty(tx, restaurant, bill),
                          .paidAlready = bill.status == BillStatus::Unpaid ? sumOf(paidAlready(tx, restaurant.id, bill)) : 0};
    };
    co_return co_await providers.get<SessionDatabase>()->transaction(read);
}

Task<> shareBill(const QObject *page, Restaurant restaurant, Bill bill)
{
    const QPointer<const QObject> here(page);
    // Taken before the first wait, while the page that leads to the providers is sure to be there.
    const auto logos = providersOf(page).get<LogoStore>();
    const SharedBill shared = co_await sharedBill(page, restaurant, bill);
    const QByteArray logo = co_await logoOf(logos, restaurant);
    // Drawing and PNG encoding happen on a worker, with copies of the data. Empty logo bytes make
    // a null QImage, which is how a bill without a logo arrives here.
    const QByteArray png = co_await onWorker([shared, logo] {
        QBuffer bytes;
        bytes.open(QBuffer::WriteOnly);
        shared.picture(QImage::fromData(logo)).save(&bytes, "PNG");
        return bytes.data();
    });
    // Nothing has been saved or copied up to here, so leaving the page early has no effect on
    // files or clipboard.
    if (!here)
        co_return;
    const QString path = saveFile(png, shared.fileName());
    QGuiApplication::clipboard()->setText(shared.text());
    showToast(here, "The bill's picture is saved to " + path + ". Its text is copied: paste it into a message.", ToastKind::Success);
}

static Task<> sendBill(QPointer<const QObject> page, Restaurant restaurant, Bill bill)
{
    const SharedBill shared = co_await sharedBill(page, restaurant, std::move(bill));
    // The customer is dereferenced without a check: offerToSend() lets only bills with one
    // through. Their record is read again now, since the offer may be taken up well after the bill
    // was made.
    const auto read = [id = restaurant.id, customer = *shared.bill.customer](Tx &tx) {
        const auto record = recordWith<Customer>(tx, id, customer.id);
        return customerAsNow(customer, record ? &*record : nullptr).phone;
    };
    // Tested before its providers are used, and once more below because this is another wait.
    const auto phone = page ? co_await providersOf(page).get<SessionDatabase>()->transaction(read) : std::nullopt;
    if (page)
        messageCustomer(page, phone, shared.text());
}

bool offerToSend(const QObject *page, const Restaurant &restaurant, const Bill &bill, const QString &text)
{
    // False tells the caller that nothing was shown and that it has to tell the text itself. A
    // missing phone and an empty one count alike.
    if (!BillingSettings::of(restaurant).whatsAppBill || !bill.customer || bill.customer->phone.value_or(QString()).isEmpty())
        return false;
    const QPointer<const QObject> shell(providersOf(page).get<Navigation>()->host());   // the bill's own page may be left by then
    // Captures by value, which copies the restaurant and bill behind the references: the action
    // runs after this function has returned. A failed send is shown in the shell.
    showOffer(page, text, QStringLiteral("WhatsApp"), [=] {
        if (shell)
            launch([shell](const QString &problem) { showToast(shell, problem, ToastKind::Error); }, sendBill(shell, restaurant, bill));
    });
    return true;
}
