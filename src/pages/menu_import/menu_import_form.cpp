/*
 * Parses a pasted table as it is typed, shows what was understood and writes it to the
 * restaurant's menu on request. Typing, pasting, the example and its undo pass through setText(),
 * which keeps the text and the parse result in step; the texts for the screen are worked out from
 * that result when asked for. importAll() hands the parsed rows to the data repository and answers
 * the dialog once the change is done. MenuImport checks the signed-in account's permission before
 * it opens the dialog.
 */
#include "pages/menu_import/menu_import_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/dialogs/dialogs.h"
#include <QClipboard>
#include <QGuiApplication>

namespace {

QString priceOf(const ImportRow &row)
{
    QStringList sizes;
    for (const ImportSize &size : row.sizes)
        sizes << size.label + ' ' + paiseText(size.price);
    return sizes.isEmpty() ? paiseText(row.price) : sizes.join(QStringLiteral(" / "));
}

QString lineOf(const ImportRow &row)
{
    QStringList parts{row.category, row.name, priceOf(row)};
    if (row.tax)
        parts << numberText(*row.tax) + '%';
    if (row.foodType)
        parts << foodTypeLabel(*row.foodType);
    return parts.join(QStringLiteral(" · "));
}

}

void MenuImportForm::setText(const QString &text)
{
    m_text = text;
    m_read = text.trimmed().isEmpty() ? ImportResult() : parseMenuImport(text);
    emit changed();
}

QString MenuImportForm::summary() const
{
    if (m_text.trimmed().isEmpty())
        return {};
    if (m_read.unclear)
        return *m_read.unclear;
    const qsizetype skipped = m_read.problems.size();
    return importDishCount(m_read.rows.size()) + " ready" + (skipped > 0 ? " · " + QString::number(skipped) + (skipped == 1 ? " row" : " rows") + " skipped" : QString());
}

QString MenuImportForm::taxNote() const
{
    // One row with a rate of its own is enough to silence the note, even if the others have none.
    const bool hasRate = std::ranges::any_of(m_read.rows, [](const ImportRow &row) { return row.tax.has_value(); });
    return m_read.rows.isEmpty() || hasRate || !m_restaurant.taxEnabled() ? QString() : QStringLiteral("New dishes come without GST. Add a column Tax % to charge it.");
}

QStringList MenuImportForm::dishes() const
{
    constexpr qsizetype shown = 5;
    QStringList lines;
    // With 12 rows this gives five lines and then "… and 7 more"; the min keeps first() within a
    // shorter list.
    for (const ImportRow &row : m_read.rows.first(std::min(shown, m_read.rows.size())))
        lines << lineOf(row);
    if (m_read.rows.size() > shown)
        lines << "… and " + QString::number(m_read.rows.size() - shown) + " more";
    return lines;
}

QString MenuImportForm::importLabel() const
{
    return m_read.rows.isEmpty() ? QStringLiteral("Import") : "Import " + importDishCount(m_read.rows.size());
}

void MenuImportForm::paste()
{
    const QString copied = QGuiApplication::clipboard()->text();
    if (!copied.isEmpty())
        setText(copied);
}

void MenuImportForm::showExample()
{
    const QString typed = m_text;
    setText(importExample());
    // No undo is offered when the box was blank or already held the example. The undo may be
    // tapped after the dialog is gone, hence the QPointer.
    if (!typed.trimmed().isEmpty() && typed != m_text)
        showUndo(this, "Example shown", [self = QPointer(this), typed] { if (self) self->setText(typed); });
}

void MenuImportForm::importAll()
{
    if (canImport())
        launch(run(this));
}

Task<> MenuImportForm::run(QPointer<MenuImportForm> self)
{
    const auto busy = during(self, &MenuImportForm::m_importing);
    const auto data = self->providers().get<RestaurantDataRepository>();
    const MenuImportPlan plan = co_await data->change(self->m_restaurant.id, applyMenuImport, self->m_read.rows, self->m_restaurant.pricesIncludeTax(), std::optional<double>());
    // The dialog may have been closed during the write; the menu is changed all the same, and just
    // the toast and the answer fall away.
    if (!self)
        co_return;
    const QString summary = plan.summary();
    showToast(self, summary.isEmpty() ? "Your menu has all of this already." : summary, summary.isEmpty() ? ToastKind::Info : ToastKind::Success);
    emit self->answered(true);
}

void MenuImport::open(const QObject *page, const QString &restaurantId) const
{
    // Nobody signed in and an unknown restaurant both end up as a null restaurant and get the same
    // message as a missing permission.
    const SignedIn *now = providersOf(page).get<SessionController>()->whoIsSignedIn();
    const Restaurant *restaurant = now ? now->account.restaurantById(restaurantId) : nullptr;
    if (!restaurant || !restaurant->canManageMenu())
        return tellNoPermission(page, "change the menu");
    // Page and form are parameters, not captures: a coroutine keeps its parameters in its frame,
    // while captures would die with the temporary lambda.
    launch("menu import", [](QPointer<const QObject> page, MenuImportForm *form) -> Task<> { (void)co_await askForm<bool>(page, "MenuImportDialog", form); }(
        page, new MenuImportForm(*restaurant)));
}

TILLORA_QML_TYPE("Tillora.Pages", MenuImportForm)
TILLORA_QML_TYPE("Tillora.Pages", MenuImport)
#include "moc_menu_import_form.cpp"
