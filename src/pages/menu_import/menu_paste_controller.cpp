/*
 * Splits pasted text into rows, guesses their columns and tells the page what was recognised.
 * setText() works out all of this state in one go and then announces it once, so the texts on the
 * page match the rows. The rows leave through table() without the guessed columns. For a menu that
 * exists as photos, it also puts instructions on the clipboard that ask an AI chat for a table to
 * paste here.
 */
#include "pages/menu_import/menu_paste_controller.h"
#include "core/widgets/qml_type.h"
#include "features/menu/menu_table.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include <QClipboard>
#include <QGuiApplication>

namespace {

const QString instructions = QStringLiteral(
    "I have attached photos of my restaurant menu. Read every item on it and write it as one table with exactly these columns: Category | Name | Price | Type | Sizes\n"
    "\n"
    "Rules:\n"
    "- One row per dish or drink, in the order printed.\n"
    "- Category: the section heading the dish is under (e.g. Starters, Main Course, Beverages).\n"
    "- Name: the dish name with spelling mistakes corrected, in Title Case. No item numbers or descriptions.\n"
    "- Price: the price as a plain number, without a currency sign or commas.\n"
    "- Type: Veg, Non-veg or Egg (from the green/red mark or the dish). Leave it empty if you are not sure.\n"
    "- Sizes: only when a dish has different prices for sizes or portions (Half/Full, Small/Large). Write them like \"Half=180; Full=320\" and leave Price empty. Otherwise leave Sizes empty.\n"
    "- Only include items that are printed on the menu. Do not add anything.\n"
    "- Reply with the table only, no other text.");

QString rowCount(qsizetype count)
{
    return QString::number(count) + (count == 1 ? " row" : " rows");
}

}

void MenuPasteController::setText(const QString &text)
{
    m_text = text;
    m_rows = text.trimmed().isEmpty() ? QList<QStringList>() : splitTable(text.trimmed());
    const ColumnGuess guess = guessColumns(m_rows);
    m_sure = guess.sure;
    // A header line is no dish: a header with four rows below it counts as 4, and a header alone
    // as 0, which makes checkLabel() ask for rows.
    m_count = m_rows.isEmpty() ? 0 : int(m_rows.size()) - (guess.map.hasHeader ? 1 : 0);
    m_fields.clear();
    for (const ImportField field : guess.map.columns.keys())
        m_fields << importFieldLabel(field);
    emit changed();
}

QString MenuPasteController::found() const
{
    if (m_rows.isEmpty())
        return {};
    // A single column gets the reason why it is unclear instead of a guess. The dereference counts
    // on whyUnclear() having a reason for such rows.
    if (hasOneColumn(m_rows))
        return *whyUnclear(m_rows);
    return m_sure ? "Found " + m_fields.join(QStringLiteral(", ")) + " · " + rowCount(m_count) : QStringLiteral("We'll ask which column is which next");
}

QString MenuPasteController::checkLabel() const
{
    return m_count > 0 ? "Check " + rowCount(m_count) : QStringLiteral("Paste rows to continue");
}

void MenuPasteController::paste()
{
    const QString copied = QGuiApplication::clipboard()->text();
    if (!copied.isEmpty())
        setText(copied);
}

void MenuPasteController::showExample()
{
    const QString typed = m_text;
    setText(importExample());
    // Compared after setText(), so text that already was the example brings no undo.
    if (!typed.trimmed().isEmpty() && typed != m_text)
        showUndo(this, "Example shown", [self = QPointer(this), typed] { if (self) self->setText(typed); });
}

void MenuPasteController::copyInstructions()
{
    QGuiApplication::clipboard()->setText(instructions);
    showToast(this, "Instructions copied", ToastKind::Success);
}

void MenuPasteController::openChat(const QString &address)
{
    // Copied before the browser is tried, so the instructions are at hand even if the address has
    // to be opened by hand.
    QGuiApplication::clipboard()->setText(instructions);
    openOrSay(this, QUrl(address), "Could not open the browser. Visit " + address);
}

TILLORA_QML_TYPE("Tillora.Pages", MenuPasteController)
#include "moc_menu_paste_controller.cpp"
