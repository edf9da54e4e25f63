/*
 * Carries out the two slow steps of a hand-over: uploading the photo, and sending the Delivered
 * step with the code and the photo's key. Both are coroutines that hold the form by QPointer,
 * because it may be closed while they wait. A refusal about the code keeps the form open for
 * another try; other problems show as a toast.
 */
#include "pages/riders/hand_over_form.h"
#include "core/widgets/qml_type.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/door_collection.h"
#include "features/media/photo.h"
#include "features/orders/orders_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/forms/photo_choice.h"
#include "pages/riders/rider_card.h"
#include "pages/riders/rider_work.h"
#include <QUrl>

QString HandOverForm::title() const
{
    return "Hand over " + labelOf(m_delivery);
}

void HandOverForm::setCode(const QString &code)
{
    // isReady() wants exactly four characters, so a longer entry is cut: "12345" becomes "1234".
    m_code = code.left(4);
    emit changed();
}

void HandOverForm::takePhoto()
{
    if (!m_isBusy)
        launch(upload(this));
}

Task<> HandOverForm::upload(QPointer<HandOverForm> form)
{
    // Taken before the first wait, since the form may be gone after it.
    const auto data = form->providers().get<RestaurantDataRepository>();
    const QString restaurantId = form->m_restaurantId;
    const auto path = co_await pickPhoto(form);
    if (!path || !form)
        co_return;
    // Busy starts once a photo is picked, so backing out of the picker leaves the form as it was.
    const auto busy = during(form, &HandOverForm::m_isBusy);
    try {
        const QByteArray photo = co_await compressPhoto(readPhoto(*path));
        const QString key = co_await data->uploadImage(restaurantId, photo, "image/jpeg");
        if (!form)
            co_return;
        // Both are set only after the upload has succeeded, so a failed retake keeps the earlier
        // photo and its key.
        form->m_photoKey = key;
        form->m_photo = QUrl::fromLocalFile(*path).toString();
    } catch (const SessionOver &) {
        // The end of the session is passed on instead of being shown as a trouble with the photo.
        throw;
    } catch (...) {
        if (form)
            showToast(form, "Could not save the photo: " + messageOf(std::current_exception()), ToastKind::Error);
    }
}

void HandOverForm::save()
{
    if (isReady())
        launch(deliver(this));
}

Task<> HandOverForm::deliver(QPointer<HandOverForm> form)
{
    const auto orders = form->providers().get<OrdersRepository>();
    const QString restaurantId = form->m_restaurantId;
    const StepDetails details{.code = form->m_asksCode ? std::optional(form->m_code) : std::nullopt,
                              .photo = form->m_photoKey.isEmpty() ? std::nullopt : std::optional(form->m_photoKey)};
    form->m_refusal.clear();
    const auto busy = during(form, &HandOverForm::m_isBusy);
    const auto problem = co_await problemWith(orders, restaurantId, orders->change(restaurantId, deliveryStep, form->m_delivery.id, DeliveryStatus::Delivered, details));
    if (!form)
        co_return;
    if (!problem)
        co_return emit form->answered(true);
    if (!isAboutCode(*problem))
        co_return showToast(form, *problem, ToastKind::Error);
    // A refusal can bring up the question for a code even when the form opened without it.
    form->m_asksCode = true;
    form->m_refusal = *problem;
    form->m_code.clear();
    // Goes up even if the same text is refused twice, so a repeated refusal can still be noticed.
    ++form->m_refusals;
}

TILLORA_QML_TYPE("Tillora.Pages", HandOverForm)
#include "moc_hand_over_form.cpp"
