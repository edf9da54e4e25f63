#pragma once
// Reads a menu that somebody wrote as a table: rows copied from a spreadsheet, a CSV file, or the "|" table of an AI chat.
// Nothing here fails: what can't be read becomes a sentence about its row.
#include "features/menu/menu_import.h"
#include <QMap>

enum class ImportField { Category, Name, Price, Tax, Type, Hsn, Sizes };      // as the columns stand where there are no headings
inline constexpr int importFieldCount = 7;
QString importFieldLabel(ImportField field);                                  // "Tax %"

struct ColumnMap {
    QMap<ImportField, qsizetype> columns;
    bool hasHeader = false;                          // the first row has headings

    bool usable() const;                             // there is a name, and a price or sizes
    bool operator==(const ColumnMap &) const = default;
};

struct ColumnGuess {
    ColumnMap map;
    bool sure = false;                               // nobody needs to be asked
};

struct ImportResult {
    QList<ImportRow> rows = {};
    QStringList problems = {};                       // one sentence for each row that is left out
    std::optional<QString> unclear = {};             // nothing was read, and what would help
    bool isUntaxed = false;                          // there is a column for the tax, and it says 0
};

QList<QStringList> splitTable(const QString &text);  // nothing of a text that is far too long for a menu
ColumnGuess guessColumns(const QList<QStringList> &rows);
ImportResult parseMenuTable(const QList<QStringList> &rows, const ColumnMap &columns);
bool hasOneColumn(const QList<QStringList> &rows);   // so that nothing tells a name from its price
std::optional<QString> whyUnclear(const QList<QStringList> &rows);            // "Put a comma or a tab between …"
ImportResult parseMenuImport(const QString &text);   // all of it together
QList<ImportSize> parseSizes(const QString &text);   // "Half=180; Full=320"

QString importExample();                             // a heading and four dishes, as a spreadsheet copies them
QList<QStringList> importExampleRows();
