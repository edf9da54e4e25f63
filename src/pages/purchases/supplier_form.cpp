/*
 * Backs the form in which a supplier is added, edited or removed. The followed restaurant and
 * supplier records lead to update(), which fills the form from the stored supplier for as long as
 * nothing is unsaved. check() judges the draft, store() writes it beside the values the form was
 * opened with, and erase() takes the supplier away. askForSupplier() opens the form for a new
 * supplier and hands the resulting id to its caller.
 */
#include "pages/purchases/supplier_form.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/purchases/suppliers.h"
#include "features/settings/settings_repository.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/shell/user_interface.h"

Task<std::optional<QString>> askForSupplier(QPointer<QObject> page, QString restaurantId)
{
    const QString name = providersOf(page).get<UserInterface>()->isTouch() ? QStringLiteral("SupplierSheet") : QStringLiteral("WinSupplierDialog");
    // The empty supplierId makes it a form for a new supplier. An answer without an id comes back
    // as nullopt.
    const QString id = (co_await askForRecord(page, name, {{"restaurantId", restaurantId}, {"supplierId", QString()}})).toString();
    co_return id.isEmpty() ? std::nullopt : std::optional(id);
}

void SupplierRecordForm::start()
{
    followRestaurant();
    follow(m_suppliers, suppliersProvider(providers(), m_restaurantId));
}

void SupplierRecordForm::update()
{
    // With unsaved edits both the draft and m_known stay as they are, so store() still works from
    // the record that the user began with.
    if (restaurant() && !isUnsaved()) {
        m_known = supplierWith(*m_suppliers, *restaurant(), m_supplierId);
        open(m_known ? SupplierValues::of(*m_known) : SupplierValues());
    }
    FormOf::update();
}

QString SupplierRecordForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

bool SupplierRecordForm::holdsTds() const
{
    return restaurant() && tdsOn(*restaurant());
}

bool SupplierRecordForm::canRemove() const
{
    // With 3 entries "accounts" is needed; with none "stock" is enough.
    return m_known && (can("accounts") || (m_known->entries == 0 && can("stock")));
}

SupplierRecordForm::Errors SupplierRecordForm::check() const
{
    if (!m_isBrief)
        return m_draft.complaints(holdsTds());
    // A brief form is held up by the name alone, whatever the other fields contain.
    const auto wrong = supplierNameError(m_draft.name);
    return wrong ? Errors{{"name", *wrong}} : Errors();
}

Task<QVariant> SupplierRecordForm::store(SupplierValues values)
{
    // A known supplier keeps the stored id. A new one gets an id that no followed supplier has.
    const Supplier known = m_known.value_or(Supplier{.id = ShortIds::createUnused([this](const QString &id) { return m_suppliers->contains(id); })});
    // The opened values are laid on the same record as the new ones, so the two differ just in
    // what was edited. A new supplier has no earlier state.
    const auto before = m_known ? std::optional(m_opened.on(known)) : std::nullopt;
    const qint64 opening = hasOpening() ? parsePaise(values.opening).value_or(0) : 0;
    const auto data = providers().get<RestaurantDataRepository>();
    const Supplier saved = co_await data->change(m_restaurantId, editSupplier, before, values.on(known), opening);
    co_return saved.id;
}

Confirmation SupplierRecordForm::removal() const
{
    const bool isArchived = !m_isBrief && m_known && m_known->entries > 0;
    return {.title = "Delete " + m_opened.name + "?",
            .message = isArchived ? QStringLiteral("They have entries, so they are archived instead: hidden from lists, with their statement kept.")
                                  : QStringLiteral("Old purchases keep the supplier's name."),
            .confirmLabel = isArchived ? QStringLiteral("Archive") : QStringLiteral("Delete"), .danger = true};
}

Task<> SupplierRecordForm::erase()
{
    // The ids, isOlder and both repositories are taken before the first wait, so nothing after it
    // reads a member of the form.
    const QString restaurantId = m_restaurantId, supplierId = m_supplierId;
    const bool isOlder = restaurant() && isInSettings(*restaurant(), supplierId);
    const auto data = providers().get<RestaurantDataRepository>();
    const auto settings = providers().get<SettingsRepository>();
    co_await data->change(restaurantId, removeSupplier, supplierId);
    if (isOlder)
        co_await settings->change(restaurantId, {{settingsKey(supplierId).toStdString(), nullptr}});
}

TILLORA_QML_TYPE("Tillora.Pages", SupplierRecordForm)
#include "moc_supplier_form.cpp"
