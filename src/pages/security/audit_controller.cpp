/*
 * Reads the log a page at a time and merges what comes into the entries already held. A refresh
 * starts at 0 and puts new entries on top; more() goes on from m_next and adds older ones at the
 * end. Both pass through read, which lets one load run at a time, and load hands the merged
 * entries to the row list.
 */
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
    return {.at = row.at, .when = auditWhen(row.at), .who = auditWho(row), .icon = iconOf(row.act), .isDiscount = row.act == u"bill.discount",
            .what = row.ref.isEmpty() ? row.title() : row.title() + " · " + row.ref, .details = details, .amount = auditAmount(row, symbol)};
}

}

void AuditController::start()
{
    followRestaurant();
    emit changed();
}

void AuditController::more()
{
    read(m_next);
}

void AuditController::read(std::optional<qint64> before)
{
    // Without a value there is no older page left, and nothing is asked for.
    if (isAllowed() && !m_loading && before)         // a list may ask before the page is complete
        launch(load(this, *before));
}

Task<> AuditController::load(QPointer<AuditController> self, qint64 before)
{
    self->m_error.clear();
    const auto busy = during(self, &AuditController::m_loading);
    const auto security = self->providers().get<SecurityRepository>();
    try {
        const AuditPage page = co_await security->audit(self->m_restaurantId, before);
        if (!self)
            co_return;
        // Looked up after the wait, when the page is known to be still there.
        const Restaurant *now = self->restaurant();
        std::vector<AuditEntry> entries, &known = self->m_entries;
        for (const AuditRow &row : page.rows)
            entries.push_back(entryOf(row, currencySymbol(now ? now->currencyCode() : QStringLiteral("INR"))));
        // On a refresh, the last fresh entry is looked for among the known ones. With 9 8 7 6
        // known and 10 9 8 read, it is found at 8, so 7 and 6 are appended and m_next still points
        // below 6. When it is not found, there may be a gap, so the fresh page replaces the list
        // and m_next starts over from it.
        const auto last = before > 0 || entries.empty() ? known.end() : std::ranges::find(known, entries.back());
        if (last == known.end())
            self->m_next = page.next;
        else                                         // older ones stay, and with them the place of whoever reads there
            entries.insert(entries.end(), last + 1, known.end());
        if (before > 0)
            entries.insert(entries.begin(), known.begin(), known.end());
        known = std::move(entries);
        self->m_rows.show(known);
    } catch (const SessionOver &) {
    } catch (...) {
        if (self)
            self->m_error = messageOf(std::current_exception());
    }
}

TILLORA_QML_TYPE("Tillora.Pages", AuditController)
#include "moc_audit_controller.cpp"
