/*
 * Turns the text of a table into rows for the import. parseMenuImport is the whole path:
 * splitTable cuts the text into cells, whyUnclear stops where the columns can't be told,
 * guessColumns finds them, and parseMenuTable hands row after row to a TableReader. The reader
 * carries the last category and the counts of names from row to row, so rows must come in order
 * from the top. A row that can't be used becomes a problem in the result and doesn't stop the
 * others.
 */
#include "features/menu/menu_table.h"
#include "core/money/money.h"
#include "core/money/plain_number.h"
#include <QRegularExpression>
#include <algorithm>
#include <array>

namespace {

using Pattern = QRegularExpression;
constexpr auto ignoringCase = Pattern::CaseInsensitiveOption;
// The names and sizes are measured in characters; mostCells is compared with the number of
// separators in the text, before anything is split.
constexpr qsizetype longestName = 80, longestSize = 24, mostSizes = 8, mostCells = 400'000;

bool isBlank(const QStringList &row)
{
    return std::ranges::all_of(row, [](const QString &cell) { return cell.trimmed().isEmpty(); });
}

// The table alone: chats write a sentence before it and lines of dashes below its headings, and like bold names.
QList<QStringList> pipeRows(const QStringList &lines)
{
    // The first matches lines such as "|---|:---:|", the second the asterisks and underscores at
    // either end of a cell.
    static const Pattern rule(QStringLiteral(R"(^\s*\|?\s*:?-{2,}:?\s*(\|\s*:?-{2,}:?\s*)*\|?\s*\z)")), marks(QStringLiteral(R"(^[*_]+|[*_]+\z)"));
    QList<QStringList> rows;
    for (QString line : lines) {
        line = line.trimmed();
        if (!line.startsWith('|') || rule.match(line).hasMatch())
            continue;
        // Only one bar goes at each end, so "| Tea | |" still has two cells, the second of them
        // empty.
        line.remove(0, 1);
        if (line.endsWith('|'))
            line.chop(1);
        QStringList cells = line.split('|');
        for (QString &cell : cells)
            cell = cell.trimmed().remove(marks).trimmed();
        rows.append(cells);
    }
    return rows;
}

// Excel puts quotes around a cell with a comma or quotes in it when it saves "Unicode Text".
QString withoutQuotes(const QString &cell)
{
    const bool isQuoted = cell.size() > 1 && cell.startsWith('"') && cell.endsWith('"');
    const QString inner = isQuoted ? cell.mid(1, cell.size() - 2) : cell;
    // Once doubled quotes are taken out, no quote may be left inside. "9"" pizza" passes and
    // becomes 9" pizza; "Hot" and "Cold" in one cell doesn't, and stays as typed.
    const bool isWhole = isQuoted && !QString(inner).remove(QLatin1String("\"\"")).contains('"');
    return isWhole ? QString(inner).replace(QLatin1String("\"\""), QLatin1String("\"")).trimmed() : cell;
}

QList<QStringList> tabRows(const QStringList &lines)
{
    QList<QStringList> rows;
    for (const QString &line : lines) {
        QStringList cells = line.split('\t');
        for (QString &cell : cells)
            cell = withoutQuotes(cell.trimmed());
        rows.append(cells);
    }
    return rows;
}

// Quotes count only where a cell begins and where they are closed again: 9" is the size of a pizza.
class Csv {
public:
    explicit Csv(const QString &text) : m_text(text) {}

    // Goes through the text once, letter by letter, collecting the cell, then the row, then the
    // rows. Whatever isn't a separator or a properly quoted part is added to the cell as it is.
    QList<QStringList> rows()
    {
        while (m_at < m_text.size()) {
            const QChar letter = m_text[m_at++];
            if (letter == ',')
                endCell();
            else if (letter == '\n')
                endRow();
            else if (letter != '"' || !QStringView(m_cell).trimmed().isEmpty() || !takeQuoted())
                m_cell += letter;
        }
        // Ends a last line that has no line break. If there was one, this row is blank and endRow
        // drops it.
        endRow();
        return m_rows;
    }

private:
    // Called just behind an opening quote. Without a closing one it returns false and leaves m_at
    // and m_cell untouched, so the caller keeps the quote as an ordinary letter. Otherwise the
    // cell may hold commas and line breaks.
    bool takeQuoted()
    {
        QString quoted;
        for (qsizetype from = m_at;;) {
            const qsizetype end = m_text.indexOf('"', from);
            if (end < 0)
                return false;
            quoted += QStringView(m_text).mid(from, end - from);
            from = end + 1;
            // A quote not followed by another closes the part. Reading goes on right behind it,
            // and text before the next comma is still added to the cell.
            if (from == m_text.size() || m_text[from] != '"') {
                m_cell = quoted;
                m_at = from;
                return true;
            }
            quoted += '"';                            // two of them are one
            ++from;
        }
    }
    void endCell()
    {
        m_row.append(m_cell.trimmed());
        m_cell.clear();
    }
    void endRow()
    {
        endCell();
        if (!isBlank(m_row))
            m_rows.append(m_row);
        m_row.clear();
    }

    const QString m_text;
    qsizetype m_at = 0;
    QString m_cell;
    QStringList m_row;
    QList<QStringList> m_rows;
};

struct FieldWords {
    ImportField field;
    const char *label;
    QStringList headings;                             // begin with one of these
};
const std::array<FieldWords, importFieldCount> &fields()
{
    // Must stand in the order of ImportField, because importFieldLabel uses its value as the
    // index.
    static const std::array<FieldWords, importFieldCount> all{{
        {ImportField::Category, "Category", {"category", "section", "group"}},
        {ImportField::Name, "Name", {"name", "item", "dish", "product"}},
        {ImportField::Price, "Price", {"price", "rate", "mrp", "amount"}},
        {ImportField::Tax, "Tax %", {"tax", "gst", "%"}},
        {ImportField::Type, "Type", {"type", "veg", "foodtype"}},
        {ImportField::Hsn, "HSN", {"hsn", "sac"}},
        {ImportField::Sizes, "Sizes", {"size", "variant", "portion"}},
    }};
    return all;
}

// Many tills write "Item Code, Item Group, Item Name, Item Rate". Only the third is the name.
bool isHeadingOf(const FieldWords &words, const QString &heading)
{
    static const Pattern noLetter(QStringLiteral("[^a-z%]")), number(QStringLiteral(R"(code|(no|id|number)\z)")), item(QStringLiteral("^(item|dish|product)(?=.)"));
    const auto beginsWith = [](const QString &key, const FieldWords &field) {
        return std::ranges::any_of(field.headings, [&](const QString &word) { return key.startsWith(word); });
    };
    // Only letters and % remain, and a leading item, dish or product goes if something follows it.
    // "Item Group" gives "group", a category, and "Item Rate" gives "rate", a price; a bare "Item"
    // stays and can be the name.
    const QString key = heading.toLower().remove(noLetter), ofItem = QString(key).remove(item);
    if (words.field != ImportField::Name)
        return beginsWith(ofItem, words);
    // The name is matched by the full key, so it has to rule out what the others claim: "Item
    // Group" also begins with "item". "Item Code" and "Item No" fall to the number pattern.
    const bool isOther = std::ranges::any_of(fields(), [&](const FieldWords &other) { return other.field != ImportField::Name && beginsWith(ofItem, other); });
    return beginsWith(key, words) && !isOther && !key.contains(number);
}

bool isRowNumber(const QString &cell)                 // "12", or "12."
{
    static const Pattern number(QStringLiteral(R"(^\s*[0-9]+\s*[.)]?\s*\z)"));
    return number.match(cell).hasMatch();
}

bool isNumber(const QString &cell)                    // also "240/-" and "120/200"
{
    // Anything may follow a slash, but no other text may stand around the number: "65 Chicken"
    // isn't one.
    static const Pattern number(QStringLiteral(R"(^\s*(₹|rs\.?)?\s*[0-9][0-9,]*(\.[0-9]{1,2})?\s*(/.*)?\z)"), ignoringCase);
    return number.match(cell).hasMatch();
}

// The one number of a cell such as "Rs. 1,240.50/-". A cell with two of them, "120/200", has none that is meant.
QString onlyNumber(const QString &cell)
{
    // A dot right after a letter doesn't start a fraction, so "Rs.50" gives 50 and not .50.
    static const Pattern number(QStringLiteral(R"([0-9][0-9,]*(\.[0-9]+)?|(?<![\p{L}0-9])\.[0-9]+)"));
    auto found = number.globalMatch(cell);
    const QString first = found.hasNext() ? found.next().captured() : QString();
    // A second match makes the cell ambiguous, and it then counts as having no number.
    return found.hasNext() ? QString() : plainNumber(first);
}

std::optional<FoodType> foodTypeOf(const QString &cell)
{
    static const Pattern noLetter(QStringLiteral("[^a-z]"));
    static const QMap<QString, FoodType> words{
        {"veg", FoodType::Veg}, {"v", FoodType::Veg}, {"vegetarian", FoodType::Veg}, {"pureveg", FoodType::Veg},
        {"nonveg", FoodType::NonVeg}, {"n", FoodType::NonVeg}, {"nv", FoodType::NonVeg}, {"nonvegetarian", FoodType::NonVeg},
        {"egg", FoodType::Egg}, {"e", FoodType::Egg}, {"eggetarian", FoodType::Egg}};
    // Letters alone are compared, so "Non-Veg", "non veg" and "NONVEG" are one word. An unknown
    // word gives no food type rather than a problem.
    const auto word = words.constFind(cell.toLower().remove(noLetter));
    return word == words.constEnd() ? std::nullopt : std::optional(*word);
}

std::optional<QString> hsnOf(const QString &cell)
{
    static const Pattern noDigit(QStringLiteral("[^0-9]"));
    // Spaces and dots within the code are dropped before it is checked; what isn't an HSN code
    // then is left out, while the row stays.
    const QString digits = QString(cell).remove(noDigit);
    return Dish::isHsn(digits) ? std::optional(digits) : std::nullopt;
}

class TableReader {
public:
    explicit TableReader(const ColumnMap &columns) : m_columns(columns) {}

    // `number` is only for the messages and counts the given rows from 1, headings included.
    void read(const QStringList &row, qsizetype number)
    {
        // A field without a column asks for place -1. QList::value answers that, like a row that
        // is too short, with an empty text.
        const auto cell = [&](ImportField field) { return row.value(m_columns.columns.value(field, -1)).trimmed(); };
        const QString category = cell(ImportField::Category), name = cell(ImportField::Name), inRow = "Row " + QString::number(number);
        // Kept even when the row has no name, so a line with only "Starters" in it sets the
        // category for the dishes below.
        if (!category.isEmpty() && category.size() <= longestName)
            m_category = category;                    // for those below it, too: of merged cells only the first has the text
        // A blank row is passed over silently; only one with something in it is reported.
        if (name.isEmpty()) {
            if (!isBlank(row))
                m_result.problems << inRow + ": no name";
            return;
        }
        if (name.size() > longestName || category.size() > longestName) {
            m_result.problems << inRow + ": name longer than 80 characters";
            return;
        }
        // Counted before the checks below, so a row left out still takes its place. If the first
        // of two equal names has no price, the second still gets nth 1 and meets the second such
        // dish in reviewImport.
        const qsizetype nth = m_named[importKey(m_category, name)]++;
        const auto leaveOut = [&](const char *why) { m_result.problems << inRow + " (" + name + "): " + why; };
        const QList<ImportSize> sizes = parseSizes(cell(ImportField::Sizes));
        const qint64 price = parsePaise(onlyNumber(cell(ImportField::Price))).value_or(0);
        const double tax = onlyNumber(cell(ImportField::Tax)).toDouble();
        // Past this line there is a price or at least one size, on which sizes.first() below
        // relies.
        if (price == 0 && sizes.isEmpty())
            return leaveOut("no price");
        if (tax > 100 && (price != 0 || sizes.size() > 1))
            return leaveOut("tax must be 0–100%");
        ImportRow dish{.category = m_category, .name = name, .foodType = foodTypeOf(cell(ImportField::Type)), .hsn = hsnOf(cell(ImportField::Hsn)), .nth = nth};
        // Several sizes replace the price column. A single one is no choice: "Regular=120" with no
        // price gives a plain dish at 120 and its label is dropped, while a price in its own
        // column goes before it.
        if (sizes.size() > 1)
            dish.sizes = sizes;
        else
            dish.price = price != 0 ? price : sizes.first().price;
        if (tax > 0 && tax <= 100)
            dish.tax = tax;
        // Only a written zero says so; an empty cell says nothing about tax.
        m_saysNoTax |= tax == 0 && !onlyNumber(cell(ImportField::Tax)).isEmpty();
        m_result.rows.append(dish);
        // Worked out anew after each accepted row, since one taxed row is enough to make it false
        // again.
        m_result.isUntaxed = m_saysNoTax && std::ranges::none_of(m_result.rows, [](const ImportRow &row) { return row.tax.has_value(); });
    }
    const ImportResult &result() const { return m_result; }

private:
    // A reference: the map must outlive the reader, as it does in parseMenuTable.
    const ColumnMap &m_columns;
    QString m_category = QStringLiteral("Menu");
    QHash<QString, qsizetype> m_named;                // how many rows had this category and name
    bool m_saysNoTax = false;
    ImportResult m_result;
};

}

QString importFieldLabel(ImportField field)
{
    return QLatin1String(fields()[size_t(field)].label);
}

bool ColumnMap::usable() const
{
    return columns.contains(ImportField::Name) && (columns.contains(ImportField::Price) || columns.contains(ImportField::Sizes));
}

QList<QStringList> splitTable(const QString &text)
{
    static const Pattern fence(QStringLiteral("^\\s*```"));
    // Too large a text gives no rows, which parseMenuTable then reports as nothing to import.
    if (std::ranges::count_if(text, [](QChar letter) { return QStringView(u",|\t\r\n").contains(letter); }) > mostCells)
        return {};
    QStringList lines = QString(text).replace("\r\n", "\n").replace('\r', '\n').split('\n');
    // Fences around a code block go first, so that they don't count as lines of the table.
    lines.removeIf([](const QString &line) { return line.contains(fence); });
    QStringList filled = lines;
    filled.removeIf([](const QString &line) { return line.trimmed().isEmpty(); });
    const auto piped = std::ranges::count_if(filled, [](const QString &line) { return line.trimmed().startsWith('|'); });
    // More than half of the filled lines must begin with a bar: three of five do, two of four
    // don't. The rest may be the sentences around the table.
    if (2 * piped > filled.size())
        return pipeRows(filled);
    const bool hasTabs = std::ranges::any_of(lines, [](const QString &line) { return line.contains('\t'); });
    // Csv gets the blank lines as well, because a quoted cell may contain one; it drops blank rows
    // by itself. One tab anywhere is enough for the whole text to be split at tabs.
    return hasTabs ? tabRows(filled) : Csv(lines.join('\n')).rows();
}

// First tries the top row as headings, then falls back on the usual order of columns and counts
// how well the rows fit it. `sure` tells whether the result can be used without asking.
ColumnGuess guessColumns(const QList<QStringList> &rows)
{
    ColumnMap found;
    const QStringList headings = rows.value(0);
    for (const FieldWords &words : fields()) {
        const auto column = std::ranges::find_if(headings, [&](const QString &heading) { return isHeadingOf(words, heading); });
        // The first fitting heading gets the field; further ones are ignored.
        if (column != headings.end())
            found.columns[words.field] = column - headings.begin();
    }
    // A name alone could be a dish that happens to begin with "Item", so a second known heading is
    // needed.
    if (found.columns.contains(ImportField::Name) && (found.columns.contains(ImportField::Category) || found.columns.contains(ImportField::Price))) {
        found.hasHeader = true;
        return {found, found.usable()};
    }

    ColumnMap usual;
    // The value of each field is also its usual place, which is why name and price are looked for
    // at 1 and 2 below.
    for (const FieldWords &words : fields())
        usual.columns[words.field] = int(words.field);
    qsizetype count = 0, priced = 0, named = 0, numbered = 0;
    usual.hasHeader = true;
    for (const QStringList &row : rows) {
        if (isBlank(row))
            continue;
        const bool hasPrice = isNumber(row.value(2)) || !parseSizes(row.value(int(ImportField::Sizes))).isEmpty();
        // A first row without a price is taken for headings that weren't recognised.
        if (count++ == 0)
            usual.hasHeader = !hasPrice;
        priced += hasPrice;
        named += !row.value(1).trimmed().isEmpty() && !isNumber(row.value(1));
        numbered += isRowNumber(row.value(0));
    }
    // Eight of ten dish rows are enough: with an unknown heading and ten dishes, 8 numbered rows
    // give 80 >= 80, and the first column is taken for row numbers.
    if (numbered > 0 && 10 * numbered >= 8 * (count - usual.hasHeader))
        usual.columns.remove(ImportField::Category);  // else each dish would have one of its own
    // Sure only without a heading, with prices in at least 60% of the rows and proper names in at
    // least 80%: of ten rows, six and eight.
    return {usual, !usual.hasHeader && 10 * priced >= 6 * count && 10 * named >= 8 * count};
}

ImportResult parseMenuTable(const QList<QStringList> &rows, const ColumnMap &columns)
{
    if (rows.isEmpty())
        return {{}, {QStringLiteral("Nothing to import.")}};
    TableReader reader(columns);
    // Rows keep their place in the table: below a heading the first dish is row 2.
    for (qsizetype i = columns.hasHeader ? 1 : 0; i < rows.size(); ++i)
        reader.read(rows[i], i + 1);
    return reader.result();
}

// In half of the rows or more: a price may be a word, such as "As per size".
static bool hasNumbersForNames(const QList<QStringList> &rows, const ColumnMap &columns)
{
    QStringList names;
    for (const QStringList &row : rows.mid(columns.hasHeader))
        names << row.value(columns.columns.value(ImportField::Name)).trimmed();
    // Rows without a name say nothing about the column and don't count towards the half.
    names.removeAll(QString());
    const auto numbers = std::ranges::count_if(names, [](const QString &name) { return isNumber(name) || isRowNumber(name); });
    return numbers > 0 && 2 * numbers >= names.size();
}

bool hasOneColumn(const QList<QStringList> &rows)
{
    // A table without rows isn't one column; it goes on to parseMenuTable and its message.
    return !rows.isEmpty() && std::ranges::all_of(rows, [](const QStringList &row) { return isBlank(row.mid(1)); });
}

std::optional<QString> whyUnclear(const QList<QStringList> &rows)
{
    if (hasOneColumn(rows))
        return QStringLiteral("Put a comma or a tab between category, name and price.");
    const ColumnGuess guess = guessColumns(rows);
    // Recognised headings are believed when they suffice, even if the names below them look like
    // numbers.
    if (!guess.sure && hasNumbersForNames(rows, guess.map))
        return QStringLiteral("Which column is which? Write the headings Name and Price above them.");
    return std::nullopt;
}

ImportResult parseMenuImport(const QString &text)
{
    const QList<QStringList> rows = splitTable(text);
    if (const auto unclear = whyUnclear(rows))
        return {.unclear = unclear};
    return parseMenuTable(rows, guessColumns(rows).map);
}

// Reads "Half=180; Full=320" into labels and prices in paise. Parts that can't be read are skipped
// without a message, so a caller that needs all of them has to compare, as sizesText does.
QList<ImportSize> parseSizes(const QString &text)
{
    // A price doesn't begin within a number, and "rs" is a word of its own: "Burgers 120".
    static const Pattern between(QStringLiteral(R"([;|\n]|,(?=\s*[^\s0-9]))")),
        size(QStringLiteral(R"(^(.+?)(?:[=:\-–₹ ]|(?<!\p{L})rs\.?)*(?<![0-9])(?<![0-9][.,])([0-9][0-9,]*(?:\.[0-9]{1,2})?) ?(?:/-)?\z)"), ignoringCase),
        noLabel(QStringLiteral(R"(^([=:\-–₹ ]|rs\.?)*\z)"), ignoringCase);
    QList<ImportSize> sizes;
    // A comma separates only if no digit follows: "Full=1,200, Half=600" is cut once, behind
    // 1,200.
    for (const QString &typed : text.split(between)) {
        const QString part = typed.simplified();
        // Skipped before matching, so the pattern only runs on parts of up to 48 characters.
        if (part.size() > 2 * longestSize)
            continue;
        // "Full Rs. 320/-" gives the label "Full" and the price 320. "120" alone doesn't match, so
        // both captures are empty.
        const auto match = size.match(part);
        const QString label = match.captured(1).trimmed();
        const qint64 price = parsePaise(match.captured(2)).value_or(0);
        const bool isKnown = std::ranges::any_of(sizes, [&](const ImportSize &known) { return known.label.compare(label, Qt::CaseInsensitive) == 0; });
        // noLabel also matches an empty text, so it drops the parts that didn't match, as well as
        // "Rs 120", whose label would be "Rs". Of two labels that differ only in case, the first
        // stays.
        if (label.size() > longestSize || noLabel.match(label).hasMatch() || price <= 0 || isKnown)
            continue;
        sizes.append({label, price});
        if (sizes.size() == mostSizes)
            break;
    }
    return sizes;
}

// The first row is also the heading of every sheet written by menuSheet, so these words must be
// ones that isHeadingOf recognises, in the order that rowOf fills.
QList<QStringList> importExampleRows()
{
    return {{"Category", "Name", "Price", "Tax %", "Type", "HSN", "Sizes"},
            {"Starters", "Paneer Tikka", "240", "5", "Veg", "", ""},
            {"Starters", "Chicken 65", "280", "5", "Non-veg", "", ""},
            {"Biryani", "Chicken Biryani", "", "5", "Non-veg", "", "Half=180; Full=320"},
            {"Beverages", "Fresh Lime Soda", "90", "5", "Veg", "", ""}};
}

// Joined with tabs, so splitTable reads it as a tabbed table and the sizes keep their semicolon.
QString importExample()
{
    QStringList lines;
    for (const QStringList &row : importExampleRows())
        lines << row.join('\t');
    return lines.join('\n');
}
