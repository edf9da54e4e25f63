#pragma once
// Asks who takes a delivery to its customer.
//
//     const auto answer = co_await askRider(page, restaurant, {.title = "Who delivers #23?", .drop = delivery.pin});
#include "features/account/account.h"
#include "features/delivery/rider_choice.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

struct RiderQuestion {
    QString title = QStringLiteral("Who delivers it?");
    std::optional<LatLng> drop = {};
    QString current = {};                    // the id of who has it now
    bool mayWait = true;                     // it can be left without a rider
};
struct RiderAnswer {
    std::optional<Actor> rider = {};         // nothing: assigned later
};
Task<std::optional<RiderAnswer>> askRider(const QObject *page, Restaurant restaurant, RiderQuestion question);

class RiderChoiceForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by askRider().")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QVariantList riders READ riders NOTIFY changed FINAL)     // {value, initials, text, detail}
    Q_PROPERTY(QVariantMap me READ me NOTIFY changed FINAL)              // the same; empty: it is mine already
    Q_PROPERTY(bool mayWait READ mayWait CONSTANT FINAL)
public:
    RiderChoiceForm(QString restaurantId, RiderQuestion question, RiderPlaces places)
        : m_restaurantId(std::move(restaurantId)), m_question(std::move(question)), m_places(std::move(places)) {}
    QString title() const { return m_question.title; }
    QVariantList riders() const;
    QVariantMap me() const;
    bool mayWait() const { return m_question.mayWait; }
    Q_INVOKABLE void choose(const QString &riderId);                     // empty: later

signals:
    void changed();

protected:
    void start() override;

private:
    QList<RiderOption> options() const;
    Actor actor() const;

    const QString m_restaurantId;
    const RiderQuestion m_question;
    const RiderPlaces m_places;
    std::shared_ptr<Live<Deliveries>> m_deliveries;
    std::shared_ptr<Live<RiderDuties>> m_duties;
};
