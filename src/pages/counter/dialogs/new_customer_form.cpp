#include "pages/counter/dialogs/new_customer_form.h"
#include "core/widgets/qml_type.h"
#include "features/data/party_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include <QScopeGuard>

Task<std::optional<Customer>> askNewCustomer(const QObject *page, QString restaurantId, QString name, QString phone)
{
    co_return co_await askForm<Customer>(page, "NewCustomerDialog", new NewCustomerForm(restaurantId),
                                        {{"initialName", name}, {"initialPhone", phone}});
}

void NewCustomerForm::save(const QString &name, const QString &phone, const QString &address)
{
    if (m_saving)
        return;
    Customer customer{.id = {}, .name = name.simplified()};
    if (!phone.trimmed().isEmpty())
        customer.phone = normalPhone(phone);
    if (!address.trimmed().isEmpty())
        customer.address = address.trimmed();

    m_nameError = customer.name.isEmpty() ? "Enter the customer’s name" : customer.name.size() > 60 ? "At most 60 characters" : "";
    m_phoneError = customer.phone && !isValidPhone(*customer.phone) ? "Enter a phone number (6–15 digits)" : "";
    emit changed();
    if (m_nameError.isEmpty() && m_phoneError.isEmpty())
        launch(saveNow(this, customer));
}

Task<> NewCustomerForm::saveNow(QPointer<NewCustomerForm> form, Customer customer)
{
    form->setSaving(true);
    const auto finished = qScopeGuard([&] { if (form) form->setSaving(false); });
    const auto data = form->providers().get<RestaurantDataRepository>();
    AddedCustomer added = co_await data->change(form->m_restaurantId, addCustomer, customer, false, qint64(0));
    if (form && !added.isNew) {
        const Confirmation question{.title = added.customer.name + " has this number", .message = "Add another customer with the same phone anyway?",
                                  .confirmLabel = "Add anyway"};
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
