/*
 * Lets someone choose who takes a delivery. askRider() first gets the riders' places and then
 * opens the dialog, whose form follows deliveries and duties and ranks the riders anew on each
 * call of options(). The person who is signed in is left out of that list and offered through me()
 * instead. choose() turns the picked id into the answer.
 */
#include "pages/delivery/rider_choice_form.h"
#include "core/initials.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/orders/orders_repository.h"

Task<std::optional<RiderAnswer>> askRider(const QObject *page, Restaurant restaurant, RiderQuestion question)
{
    const QPointer<const QObject> here(page);
    const RiderPlaces places = co_await riderPlacesNow(providersOf(page).get<OrdersRepository>(), restaurant);
    // The page can be closed while the places are loading; there is then nothing to open a dialog
    // on, and the result is the same as for no answer.
    if (!here)
        co_return std::nullopt;
    co_return co_await askForm<RiderAnswer>(here, "RiderChoiceDialog", new RiderChoiceForm(restaurant.id, question, places));
}

void RiderChoiceForm::start()
{
    m_deliveries = deliveriesProvider(providers(), m_restaurantId);
    m_duties = dutiesProvider(providers(), m_restaurantId);
    connect(m_deliveries.get(), &LiveBase::changed, this, &RiderChoiceForm::changed);
    connect(m_duties.get(), &LiveBase::changed, this, &RiderChoiceForm::changed);
    emit changed();
}

Actor RiderChoiceForm::actor() const
{
    return providers().get<SessionController>()->actor();
}

QList<RiderOption> RiderChoiceForm::options() const
{
    // start() sets m_deliveries before m_duties, so this one check covers both.
    if (!m_duties)
        return {};
    QList<RiderOption> options = rankRiders(m_deliveries->valueOr({}), m_question.drop, m_duties->valueOr({}), m_question.current, m_places);
    options.removeIf([me = actor().id](const RiderOption &rider) { return rider.uid == me; });
    return options;
}

QVariantList RiderChoiceForm::riders() const
{
    QVariantList all;
    for (const RiderOption &rider : options()) {
        // One decimal: 2.34 reads " · ≈ 2.3 km away". Without a known distance nothing is added.
        const QString away = rider.km ? QStringLiteral(" · ≈ %1 km away").arg(*rider.km, 0, 'f', 1) : QString();
        all << QVariantMap{{"value", rider.uid}, {"initials", initialsOf(rider.name)}, {"text", rider.name}, {"detail", deliveriesOutText(rider.out) + away}};
    }
    return all;
}

QVariantMap RiderChoiceForm::me() const
{
    const QString id = actor().id;
    if (!m_deliveries || id.isEmpty() || id == m_question.current)
        return {};
    const int out = deliveriesOut(m_deliveries->valueOr({})).value(id);
    return {{"value", id}, {"text", "Me"}, {"detail", out == 0 ? QStringLiteral("I’ll take it") : deliveriesOutText(out)}};
}

void RiderChoiceForm::choose(const QString &riderId)
{
    const Actor me = actor();
    std::optional<Actor> rider;
    if (riderId == me.id)
        rider = Actor{me.id, me.name.isEmpty() ? QStringLiteral("Me") : me.name};
    // The options are worked out again at this moment, so a rider who has left the list since it
    // was drawn is not found. The dialog then stays open without an answer, while an empty riderId
    // is let through.
    for (const RiderOption &option : options())
        if (option.uid == riderId)
            rider = Actor{option.uid, option.name};
    if (rider || riderId.isEmpty())          // else they have just gone off duty
        emit answered(QVariant::fromValue(RiderAnswer{rider}));
}

TILLORA_QML_TYPE("Tillora.Pages", RiderChoiceForm)
#include "moc_rider_choice_form.cpp"
