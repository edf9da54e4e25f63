/*
 * Implements a supplier list and the form for one supplier, both fed by the same live suppliers.
 * The list filters and formats them in update(); the form opens a draft from the record, checks
 * it, and stores or deletes through the repository.
 */
#include "support/screens/suppliers.h"
#include "core/ids.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/party_commands.h"
#include "pages/widgets/choices.h"
#include <QtQml/qqml.h>

void SuppliersController::search(const QString &text)
{
    m_search = text.trimmed();
    update();
}

void SuppliersController::update()
{
    // Rows are rebuilt from the whole set each time. An empty search matches each name, so just
    // the deleted suppliers are left out.
    std::vector<SupplierRow> rows;
    for (const Supplier &supplier : *m_suppliers)
        if (!supplier.deleted && supplier.name.contains(m_search, Qt::CaseInsensitive))
            rows.push_back({.id = supplier.id, .name = supplier.name, .phone = supplier.phone.value_or(QString()), .balance = money(supplier.balance)});
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

QVariantList SupplierForm::terms() const
{
    return choices({0, 7, 15, 30}, [](int days) { return days == 0 ? QStringLiteral("On receipt") : QStringLiteral("%1 days").arg(days); });
}

void SupplierForm::update()
{
    // A new supplier has no record to find, so the draft isn't filled from one.
    if (const Supplier *supplier = m_suppliers->find(m_supplierId))
        open({.name = supplier->name, .phone = supplier->phone.value_or(QString()), .termsDays = int(supplier->termsDays), .offered = !supplier->archived});
    FormOf::update();
}

SupplierForm::Errors SupplierForm::check() const
{
    Errors wrong;
    if (m_draft.name.trimmed().isEmpty())
        wrong << std::pair("name", "Enter a name");
    // The phone may stay empty; a supplier can be stored without it.
    if (!m_draft.phone.isEmpty() && m_draft.phone.size() != 10)
        wrong << std::pair("phone", "Enter 10 digits");
    return wrong;
}

// After a wait the page may have gone: what follows one uses nothing of it.
Task<QVariant> SupplierForm::store(SupplierDraft draft)
{
    const Supplier *known = m_suppliers->find(m_supplierId);
    // Starting from a copy of the known record keeps what the form doesn't edit, such as the
    // balance. A new one gets an id that none of the loaded suppliers has.
    Supplier supplier = known ? *known : Supplier{.id = ShortIds::createUnused([&](const QString &id) { return m_suppliers->contains(id); })};
    supplier.name = draft.name.trimmed();
    supplier.phone = draft.phone;
    supplier.termsDays = draft.termsDays;
    supplier.archived = !draft.offered;
    const auto data = providers().get<RestaurantDataRepository>();
    co_await data->change(m_restaurantId, saveSupplier, supplier, 0);
    co_return supplier.id;
}

Confirmation SupplierForm::removal() const
{
    return {.title = "Delete " + m_opened.name + "?", .confirmLabel = "Delete", .danger = true};
}

Task<> SupplierForm::erase()
{
    const auto data = providers().get<RestaurantDataRepository>();
    co_await data->change(m_restaurantId, deleteSupplier, m_supplierId);
}

// Adding the two results lets one static variable register both types.
static const int known = qmlRegisterType<SuppliersController>("Tillora.Samples", 1, 0, "SuppliersController")
                       + qmlRegisterType<SupplierForm>("Tillora.Samples", 1, 0, "SupplierForm");
#include "moc_suppliers.cpp"
