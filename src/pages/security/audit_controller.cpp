#include "pages/security/audit_controller.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/security/security_repository.h"

namespace {

QString iconOf(const QString &act)
{
    static const QHash<QString, QString> icons = {{"bill.discount", "discount"}, {"bill.edit", "edit"}, {"table.cancel", "tables"},
                                                  {"table.items", "kitchen"}, {"day.close", "closeDay"}};
    return icons.value(act, "unavailable");
}

AuditEntry entryOf(const AuditRow &row, const QString &symbol)
{
    QStringList details = auditDetails(row, symbol);
    details.removeAll(QString());
    return {.when = auditWhen(row.at), .who = auditWho(row), .icon = iconOf(row.act), .isDiscount = row.act == u"bill.discount",
            .what = row.ref.isEmpty() ? row.title() : row.title() + " · " + row.ref, .details = details, .amount = auditAmount(row, symbol)};
}

}

void AuditController::start()
{
    followRestaurant();
    more();
    emit changed();
}

void AuditController::more()
{
    if (isAllowed() && !m_loading && m_next)         // a list may ask before the page is complete
        launch(load(this));
}

Task<> AuditController::load(QPointer<AuditController> self)
{
    self->m_error.clear();
    const auto busy = during(self, &AuditController::m_loading);
    const auto security = self->providers().get<SecurityRepository>();
    try {
        const AuditPage page = co_await security->audit(self->m_restaurantId, *self->m_next);
        if (!self)
            co_return;
        const Restaurant *now = self->restaurant();
        for (const AuditRow &row : page.rows) {
            self->m_entries.push_back(entryOf(row, currencySymbol(now ? now->currencyCode() : QStringLiteral("INR"))));
            self->m_entries.back().place = self->count();
        }
        self->m_next = page.next;
        self->m_rows.show(self->m_entries);
    } catch (const SessionOver &) {
    } catch (...) {
        if (self)
            self->m_error = messageOf(std::current_exception());
    }
}

TILLORA_QML_TYPE("Tillora.Pages", AuditController)
#include "moc_audit_controller.cpp"
