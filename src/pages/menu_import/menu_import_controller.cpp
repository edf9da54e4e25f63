/*
 * Brings a menu in from a scan, a file or pasted rows, and shares it as a spreadsheet. Files and
 * pasted rows meet in read, which guesses the columns and then either complains, asks for them
 * through columnsWanted, or goes on to readTable. Parsed rows and finished scans both leave as a
 * FoundMenu through menuFound. The latest scan is kept in m_latest, which load fills and the card,
 * openLatest and dismissLatest use.
 */
#include "pages/menu_import/menu_import_controller.h"
#include "core/async/on_worker.h"
#include "core/clock.h"
#include "core/network/api_client.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/menu/menu_sheet.h"
#include "pages/dialogs/dialogs.h"
#include <QClipboard>
#include <QFileInfo>
#include <QGuiApplication>

namespace {

// Goes by calendar day, not by hours passed: a scan from 23:50 seen at 00:10 is "yesterday at
// 11:50 pm". Older ones get day and month, so 5 March is "on 5/3".
QString whenText(const QDateTime &time, const QDateTime &now)
{
    const QString clock = time.toString(QStringLiteral("h:mm ap"));
    if (time.date() == now.date())
        return "today at " + clock;
    if (time.date() == now.addSecs(-86400).date())
        return "yesterday at " + clock;
    return "on " + time.toString(QStringLiteral("d/M")) + " at " + clock;
}

}

// Only 1 takes the singular; 0 gives "0 photos".
QString counted(qsizetype count, const char *one, const char *several)
{
    return QString::number(count) + ' ' + (count == 1 ? one : several);
}

// With two photos and "today at 9:05 am" the source reads "From 2 photos scanned today at 9:05
// am"; an empty `when` leaves the second half out.
FoundMenu foundOn(const MenuScan &scan, const QString &when)
{
    const QString source = "From " + counted(scan.photos, "photo", "photos");
    return {.rows = scan.rows, .source = when.isEmpty() ? source : source + " scanned " + when, .scan = scan};
}

void MenuImportController::start()
{
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    loadLatest();
}

MenuScans MenuImportController::scans() const
{
    return {providers().get<ApiClient>(), m_restaurantId};
}

// Needs m_latest to be set; latest and openLatest test it before they call this.
QString MenuImportController::whenScanned() const
{
    return whenText(QDateTime::fromMSecsSinceEpoch(m_latest->createdAt), providers().get<Clock>()->now());
}

QVariant MenuImportController::latest() const
{
    if (!m_latest)
        return {};
    const auto card = [](const QString &title, const QString &detail, bool canDismiss) {
        return QVariantMap{{"title", title}, {"detail", detail}, {"canDismiss", canDismiss}};
    };
    if (m_latest->status == ScanStatus::Done)
        return card("Your scanned menu is ready to check", counted(m_latest->rows.size(), "item", "items") + " · scanned " + whenScanned(), true);
    // Finished scans have returned above, so one that is no longer working has failed.
    const bool isOver = !m_latest->isWorking();
    // A scan under way can be dismissed only while its status is Photos; a failed one can be at
    // any time.
    return card(isOver ? "We couldn't read your menu" : "Still reading your menu…", "Started " + whenScanned(), isOver || m_latest->status == ScanStatus::Photos);
}

void MenuImportController::loadLatest()
{
    ::launch("latest menu scan", load(this));
}

Task<> MenuImportController::load(QPointer<MenuImportController> self)
{
    const std::optional<MenuScan> latest = co_await latestMenuScan(self->scans());
    // The controller may have gone while the answer was awaited.
    if (!self)
        co_return;
    self->m_latest = latest;
    emit self->changed();
}

void MenuImportController::openLatest()
{
    // A finished scan already has its rows here and goes straight to the review; any other is
    // opened by its id.
    if (m_latest && m_latest->status == ScanStatus::Done)
        emit menuFound(QVariant::fromValue(foundOn(*m_latest, whenScanned())));
    else if (m_latest)
        emit scanWanted(m_latest->id);
}

void MenuImportController::dismissLatest()
{
    if (!m_latest)
        return;
    ::launch("menu scan", closeMenuScan(scans(), m_latest->id));
    // Clears the card at once, without waiting for the scan to be closed. It comes after the
    // launch, which still needs the id.
    m_latest.reset();
    emit changed();
}

void MenuImportController::pickFile(bool excel)
{
    launch(readFile(this, excel));
}

Task<> MenuImportController::readFile(QPointer<MenuImportController> self, bool excel)
{
    const QStringList patterns = excel ? QStringList{"*.xlsx"} : QStringList{"*.csv", "*.tsv", "*.txt"};
    const auto path = co_await askForFile(self, excel ? "Choose an Excel file" : "Choose a CSV file", patterns);
    if (!path || !self)
        co_return;
    const QString name = QFileInfo(*path).fileName();
    QList<QStringList> rows;
    std::optional<MenuFileProblem> problem;
    try {
        // Reading happens on a worker so that a large file doesn't hold up the interface; the path
        // is captured by value for it.
        rows = co_await onWorker([path] { return readMenuFile(*path); });
    } catch (const MenuFileRefused &refused) {
        // Kept until after the block, so that success and refusal both pass the test of `self`
        // before they touch it.
        problem = refused.problem;
    }
    if (!self)
        co_return;
    if (!problem)
        co_return self->read({.rows = rows, .what = name, .source = "From " + name});
    const MenuFileHelp help = helpWith(*problem);
    emit self->fileRefused(name, excel, QVariantMap{{"label", help.label}, {"title", help.title}, {"steps", help.steps}, {"onPhones", help.onPhones}});
}

void MenuImportController::readPasted(const QVariant &table, bool fromChat)
{
    // Takes only the rows; whatever columns came with the table are guessed afresh in read.
    read({.rows = table.value<ImportTable>().rows, .what = "the pasted rows", .source = fromChat ? "From ChatGPT / Gemini" : "From pasted rows"});
}

void MenuImportController::read(ImportTable table)
{
    const ColumnGuess guess = guessColumns(table.rows);
    // Stored even when the guess is unsure, so that whoever is asked for the columns starts from
    // it.
    table.columns = guess.map;
    if (hasOneColumn(table.rows))
        showToast(this, *whyUnclear(table.rows), ToastKind::Error);
    else if (!guess.sure && !table.rows.isEmpty())
        emit columnsWanted(QVariant::fromValue(table));
    else
        readTable(QVariant::fromValue(table), QVariant::fromValue(guess.map));
}

// Takes the columns apart from the table, as they may be a person's choice and not the guess
// stored in it.
void MenuImportController::readTable(const QVariant &table, const QVariant &columns)
{
    const auto read = table.value<ImportTable>();
    const ImportResult result = parseMenuTable(read.rows, columns.value<ColumnMap>());
    // One readable row is enough to go on; the problems of the others travel along as `skipped`.
    if (!result.rows.isEmpty())
        return emit menuFound(QVariant::fromValue(FoundMenu{.rows = result.rows, .source = read.source, .skipped = result.problems, .scan = {}, .isUntaxed = result.isUntaxed}));
    // Also true when rows gave neither a dish nor a problem, so first() below is reached only with
    // a problem to show.
    const bool isEmpty = read.rows.isEmpty() || result.problems.isEmpty();
    showToast(this, isEmpty ? "No items found. Check the columns: Category, Name, Price." : "No items could be read. " + result.problems.first(), ToastKind::Error);
}

void MenuImportController::pasteCopied()
{
    const QString copied = QGuiApplication::clipboard()->text().trimmed();
    if (copied.isEmpty())
        showToast(this, "Copy rows from a spreadsheet first.");
    else
        emit pasteWanted(copied);
}

void MenuImportController::shareSheet()
{
    const XlsxSheet menu = menuSheet(*m_menu);
    const bool isEmpty = menu.rows.isEmpty();
    // A menu without rows is replaced by the template, under its own file name.
    shareFile(this, buildXlsx({isEmpty ? menuTemplate() : menu}), isEmpty ? "menu-template.xlsx" : "menu.xlsx");
}

TILLORA_QML_TYPE("Tillora.Pages", MenuImportController)
#include "moc_menu_import_controller.cpp"
