/*
 * Turns what is known of a customer, be it a phone number, a pin or a map link, into a link for
 * another program, and shows a toast when there is nothing to open. requestLocation() first waits
 * for a link from the orders repository, then puts it in a message for messageCustomer().
 */
#include "pages/dialogs/reach_customer.h"
#include "core/chat_link.h"
#include "core/web_links.h"
#include "core/widgets/page_controller.h"
#include "features/account/account.h"
#include "features/orders/orders_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include "pages/dialogs/message_customer.h"
#include <QUrl>

void callPhone(const QObject *page, const std::optional<QString> &phone)
{
    QString number = phone.value_or(QString());
    // Keeps plus signs and the digits 0 to 9: "(020) 55-01" becomes "0205501". Text with neither
    // counts as no number.
    number.removeIf([](QChar c) { return c != '+' && (c < '0' || c > '9'); });
    if (number.isEmpty())
        showToast(page, QStringLiteral("No phone number"));
    else
        openOrSay(page, QUrl("tel:" + number), "Call " + number);
}

void chatWith(const QObject *page, const std::optional<QString> &phone)
{
    if (const auto number = chatNumberOf(page, phone))
        openOrSay(page, chatLink(*number, {}));
    else
        showToast(page, QStringLiteral("This phone number is not complete."), ToastKind::Warning);
}

void openPlace(const QObject *page, const std::optional<LatLng> &pin, const std::optional<QString> &mapLink)
{
    if (pin)
        openOrSay(page, QUrl(mapsSearchLink(latLngText(*pin))));
    else if (mapLink && mapLink->startsWith("https://"))
        openOrSay(page, QUrl(*mapLink));
    else
        showToast(page, QStringLiteral("No location yet"));
}

void navigateTo(const QObject *page, LatLng pin)
{
    openOrSay(page, QUrl(mapsRouteLink(latLngText(pin))));
}

Task<> requestLocation(QPointer<const QObject> page, Restaurant restaurant, QString customerId, QString name, std::optional<QString> phone)
{
    // The link is made for a customer's id, which an unsaved one doesn't have.
    if (customerId.isEmpty()) {
        showToast(page, QStringLiteral("Save the customer first"));
        co_return;
    }
    const auto orders = providersOf(page).get<OrdersRepository>();
    QString link;
    try {
        link = co_await whileBusy(page, QStringLiteral("Making the link"), orders->locationRequestUrl(restaurant.id, customerId));
    } catch (const AppException &failure) {
        // The caller gets the failure with what was tried in front, and no message is sent.
        throw AppException("Could not make the link: " + failure.message);
    }
    if (!page || link.isEmpty())
        co_return;
    // " Asha Rao" gives "Hi Asha,", an empty name just "Hi,".
    const QString first = name.trimmed().section(' ', 0, 0);
    messageCustomer(page, phone, QStringLiteral("Hi%1, this is %2. Please tap the link and share your location so our rider finds you: %3")
                                     .arg(first.isEmpty() ? QString() : ' ' + first, restaurant.name, link));
}
