/*
 * Asks for a new customer and saves them before the dialog answers. save() puts complaints beside
 * the fields or starts saveNow(), which adds the customer, settles what happens when the number is
 * already known, and emits the answer that askNewCustomer() waits for. The dialog can close during
 * each wait, so the form is held by a QPointer and tested again before it is used.
 */
#include "pages/counter/dialogs/new_customer_form.h"
#include "core/widgets/qml_type.h"
#include "features/customers/customer_draft.h"
#include "features/money/party_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include <QScopeGuard>

Task<std::optional<Customer>> askNewCustomer(const QObject *page, QString restaurantId, QString name, QString phone, bool takesKnown)
{
    co_return co_await askForm<Customer>(page, "NewCustomerDialog", new NewCustomerForm(restaurantId, takesKnown),
                                        {{"initialName", name}, {"initialPhone", phone}});
}

void NewCustomerForm::save(const QString &name, const QString &phone, const QString &address)
{
    // A second press while the first save is under way would add the customer twice.
    if (m_saving)
        return;
    const CustomerDraft draft{.name = name, .phone = phone, .address = address};
    // Old complaints go first, since the loop writes only the fields that are wrong now.
    m_nameError.clear();
    m_phoneError.clear();
    for (const auto &[field, complaint] : draft.complaints({}))
        (field == u"name" ? m_nameError : m_phoneError) = complaint;
    emit changed();
    if (m_nameError.isEmpty() && m_phoneError.isEmpty())
        launch(saveNow(this, draft.customer()));
}

Task<> NewCustomerForm::saveNow(QPointer<NewCustomerForm> form, Customer customer)
{
    form->setSaving(true);
    // Runs on the early returns too, so the form isn't left saving when the question is declined.
    const auto finished = qScopeGuard([&] { if (form) form->setSaving(false); });
    const auto data = form->providers().get<RestaurantDataRepository>();
    // With false a known number comes back as not new; the second call passes true to add the
    // customer all the same.
    AddedCustomer added = co_await data->change(form->m_restaurantId, addCustomer, customer, false, qint64(0));
    if (form && !added.isNew && form->m_takesKnown) {
        if (customer.address)
            added.customer.address = customer.address;
        emit form->answered(QVariant::fromValue(added.customer));
        co_return;
    }
    if (form && !added.isNew) {
        const Confirmation question{.title = added.customer.name + " has this number", .message = "Add another customer with the same phone anyway?",
                                  .confirmLabel = "Add anyway", .interrupts = true};
        if (!co_await askToConfirm(form, question) || !form)
            co_return;
        added = co_await data->change(form->m_restaurantId, addCustomer, customer, true, qint64(0));
    }
    if (!form)
        co_return;
    showToast(form, "Customer added", ToastKind::Success);
    emit form->answered(QVariant::fromValue(added.customer));
}

void NewCustomerForm::setSaving(bool saving)
{
    m_saving = saving;
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", NewCustomerForm)
#include "moc_new_customer_form.cpp"
