#pragma once
// One order that the restaurant's own riders take to a customer. It has the id of its bill.
#include "core/env.h"
#include "features/billing/bill_models.h"
#include "features/data/customer.h"
#include "features/delivery/delivery_settings.h"
#include <QRandomGenerator>
#include <algorithm>

enum class DeliveryStatus { Waiting, Assigned, PickedUp, Delivered, Failed, Cancelled };
QString deliveryStatusCode(DeliveryStatus status);
QString deliveryStatusLabel(DeliveryStatus status);
DeliveryStatus deliveryStatusFromCode(const QString &code);   // Waiting for what is no code

enum class DeliveryPay { Collect, Prepaid };
QString deliveryPayCode(DeliveryPay pay);
QString deliveryPayLabel(DeliveryPay pay);
DeliveryPay deliveryPayFromCode(const QString &code);

// What is said of the delivery while its bill is still open.
struct DeliveryDraft {
    DeliveryPay pay = DeliveryPay::Collect;
    std::optional<Actor> rider = {};                // none: assigned later
    std::optional<LatLng> pin = {};
    std::optional<QString> landmark = {}, address = {};
    std::optional<QString> webOrderId = {};
    std::optional<qint64> charge = {};              // as the guest was quoted it; otherwise it follows the distance

    static DeliveryPay defaultPay(const DeliverySettings &settings);
    static DeliveryDraft fromJson(const JsonObject &json);
    JsonObject toJson() const;
    bool operator==(const DeliveryDraft &) const = default;
};

// Where it goes: the place picked for this order, else what the customer's record knows.
enum class DropSource { None, Picked, Customer, Link };
struct DeliveryDrop {
    DropSource source = DropSource::None;
    std::optional<LatLng> pin = {};
    std::optional<QString> mapLink = {};
    bool operator==(const DeliveryDrop &) const = default;
};
DeliveryDrop dropOf(const DeliveryDraft &draft, const std::optional<Customer> &customer);

struct DeliveryItem {
    QString name;
    double qty = 1;

    static QList<DeliveryItem> of(const QList<BillLine> &lines);
    bool operator==(const DeliveryItem &) const = default;
};

struct Delivery {
    QString id = {};
    DeliveryStatus status = DeliveryStatus::Waiting;
    std::optional<Actor> rider = {};
    QStringList riderHistory = {};                  // names of earlier ones
    std::optional<QString> billNo = {};
    std::optional<qint64> token = {}, day = {};     // of the bill
    std::optional<QString> customerId = {}, customerName = {}, customerPhone = {};
    std::optional<QString> address = {}, landmark = {};
    std::optional<LatLng> pin = {};
    std::optional<QString> mapUrl = {};             // where there is no pin
    std::optional<double> km = {};                  // by road
    QList<DeliveryItem> items = {};
    qint64 total = 0, due = 0, prepaid = 0;
    DeliveryPay pay = DeliveryPay::Collect;
    std::optional<QString> note = {};
    bool fromWeb = false;
    std::optional<QString> webOrderId = {}, trackingKey = {};
    std::optional<QString> handoverCode = {};       // the customer tells it the rider
    bool hidesCode = false;                         // there is one, and this device isn't told which
    bool photoNeeded = false;
    QMap<QString, qint64> times = {};               // seconds, by stage: "c" ordered, "a" assigned, "k" ready, then as the status
    std::optional<Payments> doorPay = {};           // what the rider took, and where it went
    bool paidAtCounter = false;                     // not the rider took it: it was brought back first
    std::optional<qint64> cashReceived = {};
    std::optional<QString> failReason = {}, photo = {};
    std::optional<qint64> customerPaidAt = {};      // as the customer reported it
    std::optional<QString> customerPaidRef = {};
    std::optional<Actor> createdBy = {};            // the server's; never written
    Payments paidAhead = {};                        // likewise: what makes up `prepaid`, and where it went

    // Completes the details of the drop, the customer, the rider and the payment with what a saved bill says.
    static Delivery forBill(const Bill &bill, Delivery details, const std::optional<LatLng> &restaurantPin, qint64 seconds);

    static std::optional<Delivery> fromJson(const QString &id, const Json &value);   // nothing for a broken document
    JsonObject toPut() const;

    QString label() const;                          // "#7", or the bill's number
    std::optional<QString> trackingUrl(const Env &env, const QString &site) const;   // where the customer follows the rider
    qint64 dueAfterPrepaid() const { return std::clamp(total - prepaid, 0LL, std::max(0LL, total)); }
    Payments paidSoFar() const { return paidAhead + doorPay.value_or(Payments()); }   // though its bill isn't settled yet
    bool isReady() const { return times.contains("k"); }
    bool isMine(const QString &userId) const { return rider && rider->id == userId; }
    qint64 lateMinutes(const DeliverySettings &settings, qint64 seconds) const;
    bool operator==(const Delivery &) const = default;
};

// The delivery of a bill that was edited. What is paid already lowers what is due.
Delivery deliveryAfterEdit(Delivery delivery, const Bill &bill);

// To another customer, as the restaurant knows them. Who ordered on the website said where they are.
Delivery deliveryTo(Delivery delivery, const BillCustomer &customer, const std::optional<Customer> &record, const std::optional<LatLng> &restaurantPin);

// What still says what the customer's record said goes by what it says now. What was picked for this order stays, and so does what its guest
// typed on the website.
Delivery deliveryFollowing(Delivery delivery, const Customer &before, const Customer &now, const std::optional<LatLng> &restaurantPin);

QString newHandoverCode(QRandomGenerator &random = *QRandomGenerator::system());   // four digits
