/*
 * Prepares the texts and rows of two dialogs: one asks why a bill is cancelled, the other lists
 * its edits. The list is built once, in the constructor, from the edits stored with the bill;
 * rest() then speaks for those that were counted but have no details.
 */
#include "pages/orders/bill_questions.h"
#include "core/widgets/qml_type.h"
#include "features/orders/bill_texts.h"

QString CancelBillForm::message() const
{
    // Cuts exactly three characters, so a text that isn't empty has to begin with that separator:
    // " · Return 50" becomes " Return 50."
    const QString money = m_givingBack.isEmpty() ? QString() : ' ' + m_givingBack.mid(3) + '.';      // without the " · " before it
    return QStringLiteral("The bill stays in the list, marked cancelled. Its payment is reversed and its stock is put back.") + money;
}

QVariantList CancelBillForm::reasons() const
{
    QVariantList all;
    for (const char *reason : {"Customer left", "Wrong order", "Duplicate bill", "Billing mistake", "Item unavailable", "Test bill"})
        all << QVariantMap{{"value", reason}, {"text", reason}};
    return all;
}

// The bill counts its edits apart from storing them, and the difference is taken to be the
// earliest ones. With 5 counted and 2 stored, 3 are unknown, and the rows are titled "Edit 5" and
// "Edit 4".
BillEditsForm::BillEditsForm(const Bill &bill, QString detail, const AccountName &accountName, const MoneyText &money)
    : m_number(bill.number), m_detail(std::move(detail)), m_unknown(bill.editCount - bill.edits.size())
{
    // Counts down for the newest first; the test comes before the decrement takes effect in the
    // body, so an empty list makes no pass.
    for (qsizetype i = bill.edits.size(); i-- > 0;) {
        const BillEdit &edit = bill.edits[i];
        QVariantList changes;
        for (const JsonArray &change : edit.changes) {
            const ChangeText text = describeChange(change, accountName, money);
            changes << QVariantMap{{"kind", int(text.kind)}, {"title", text.title}, {"detail", text.detail.value_or(QString())}};
        }
        if (changes.isEmpty())               // such as the app's order number
            changes << QVariantMap{{"kind", int(ChangeKind::Changed)}, {"title", "Other changes"}, {"detail", ""}};
        const QString who = edit.actor ? QStringLiteral(" · ") + edit.actor->name : QString();
        m_edits << QVariantMap{{"title", QStringLiteral("Edit %1").arg(m_unknown + i + 1)}, {"when", billDateTime(edit.at) + who}, {"changes", changes}};
    }
}

QString BillEditsForm::rest() const
{
    // Three cases: nothing unknown gives no text, nothing but unknown edits gives a sentence of
    // its own, and a mix gives their number.
    if (m_unknown < 1)
        return {};
    if (m_edits.isEmpty())
        return QStringLiteral("This bill was edited before changes were recorded, so the details are not available.");
    return QStringLiteral("%1 earlier %2 made before changes were recorded.").arg(QString::number(m_unknown), m_unknown == 1 ? QStringLiteral("edit was") : QStringLiteral("edits were"));
}

TILLORA_QML_TYPE("Tillora.Pages", CancelBillForm)
TILLORA_QML_TYPE("Tillora.Pages", BillEditsForm)
#include "moc_bill_questions.cpp"
