#pragma once
// Reports and lists as spreadsheets that are good to read and to print: a table below its title, with a head that stays in
// sight, columns as wide as what they hold, and sums.
//
//     XlsxSheet sheet{.name = "Bills", .columns = {"Bill", "Total"}, .title = "Bills of August"};
//     sheet.add({"A-12", 240.0});
//     sheet.addTotals({1});
//     shareFile(page, buildXlsx({sheet}, "Bills"), "bills.xlsx");
#include <QMap>
#include <QStringList>
#include <optional>
#include <variant>

enum class XlsxFormat { General, Money, Count, Percent };

using XlsxCell = std::variant<std::monostate, QString, qint64, double>;      // nothing, text, whole and real numbers
using XlsxRow = QList<XlsxCell>;

struct XlsxSheet {
    QString name;
    QStringList columns = {};
    QList<XlsxRow> rows = {};
    QString title = {}, subtitle = {};
    QMap<qsizetype, XlsxFormat> formats = {};     // by column. Without one, whole numbers are counts and others money
    std::optional<XlsxRow> totals = {};
    QString footer = {};

    void add(XlsxRow row) { rows.append(std::move(row)); }
    void addTotals(const QList<qsizetype> &summed, const QString &label = QStringLiteral("Total"));
    XlsxSheet pick(const QStringList &names) const;   // only these columns, in this order
};

QString xlsxColumn(qsizetype index);                  // "A", "Z", "AA"
QByteArray buildXlsx(const QList<XlsxSheet> &sheets, const QString &title = {});
