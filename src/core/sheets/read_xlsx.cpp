/*
 * Turns the bytes of a workbook into rows of shown text. Workbook first reads which styles mean
 * percent and the list of shared texts, since cells point into both by number; firstSheet() then
 * finds the sheet's part and goes through its rows and cells. A part is streamed through XmlText
 * into Xml, which steps from token to token. Nested readers share one Xml, and each stops at the
 * end tag of its own element. Whatever goes over a limit ends in NotXlsx.
 */
#include "core/sheets/read_xlsx.h"
#include "core/sheets/zip_file.h"
#include <QRegularExpression>
#include <QSet>
#include <QStringDecoder>
#include <QXmlStreamReader>
#include <cmath>

namespace {

constexpr qint64 largestPart = 24 << 20, largestToken = 256 << 10;   // bytes, unpacked
constexpr qsizetype mostColumns = 16384;                             // up to XFD, as spreadsheets have them
constexpr qsizetype mostCells = 400'000, mostLetters = 5'000'000;

// Gives the parser clean UTF-8, and no end of one tag or text that never ends.
class XmlText : public QIODevice {
public:
    explicit XmlText(std::unique_ptr<QIODevice> part) : m_part(std::move(part)) { open(ReadOnly | Unbuffered); }
    bool isSequential() const override { return true; }
    void beginToken() { m_sinceToken = 0; }

protected:
    qint64 readData(char *data, qint64 size) override
    {
        // A piece can decode to nothing, as when it holds only the first byte of a character.
        // Reading goes on then, so that an empty result isn't taken for the end.
        while (m_ready.isEmpty() && !m_isWhole) {
            std::array<char, 8192> piece;
            const qint64 read = m_part->read(piece.data(), piece.size());
            m_sinceToken += read;
            // One token may take 256 KiB from the part; after that the parser gets no more and
            // reports an error.
            if (read < 0 || m_sinceToken > largestToken)
                return -1;
            m_isWhole = read == 0;
            // Bytes that aren't UTF-8 become replacement characters. The decoder keeps an
            // unfinished character for the next piece.
            m_ready = QString(m_decoder.decode({piece.data(), read})).toUtf8();
        }
        const qint64 given = std::min<qint64>(size, m_ready.size());
        std::copy_n(m_ready.constData(), given, data);
        m_ready.remove(0, given);
        return given;
    }
    qint64 writeData(const char *, qint64) override { return -1; }

private:
    std::unique_ptr<QIODevice> m_part;
    QStringDecoder m_decoder{QStringDecoder::Utf8};
    QByteArray m_ready;
    qint64 m_sinceToken = 0;
    bool m_isWhole = false;
};

// The elements of one part, one after the other. Names come without their prefix.
class Xml {
public:
    explicit Xml(std::unique_ptr<QIODevice> part) : m_text(std::move(part)), m_reader(&m_text)
    {
        m_reader.setNamespaceProcessing(false);      // declared a thousandfold, they would take for ever
    }

    bool next()                                      // false: nothing follows
    {
        m_text.beginToken();
        switch (m_reader.readNext()) {
        case QXmlStreamReader::StartElement: m_isOdd = ++m_depth > 64 || m_reader.attributes().size() > 64; break;
        case QXmlStreamReader::EndElement: --m_depth; break;
        // Entities declared in a document type can make a huge text out of a few bytes.
        case QXmlStreamReader::DTD: m_isOdd = true; break;
        default: break;
        }
        if (m_isOdd || m_reader.hasError())
            throw NotXlsx();
        return !m_reader.atEnd();
    }
    bool begins(QStringView name) const { return m_reader.isStartElement() && bare(m_reader.name()) == name; }
    bool ends(QStringView name) const { return m_reader.isEndElement() && bare(m_reader.name()) == name; }
    bool isText() const { return m_reader.isCharacters(); }
    QStringView text() const { return m_reader.text(); }
    int depth() const { return m_depth; }
    QString attribute(QStringView name) const
    {
        for (const QXmlStreamAttribute &attribute : m_reader.attributes())
            if (bare(attribute.name()) == name)
                return attribute.value().toString();
        return {};
    }

private:
    // Without a colon lastIndexOf() gives -1 and the whole name stays; "x:row" becomes "row".
    static QStringView bare(QStringView name) { return name.mid(name.lastIndexOf(u':') + 1); }

    XmlText m_text;
    QXmlStreamReader m_reader;
    int m_depth = 0;
    bool m_isOdd = false;
};

// "FF12" is in column 161. Without letters there is nothing to tell it.
std::optional<qsizetype> columnOf(const QString &cell)
{
    qsizetype column = 0;
    for (const QChar letter : cell) {
        if (letter < u'A' || letter > u'Z')
            break;
        // Letters count from A = 1: "FF" gives 6, then 6 * 26 + 6 = 162, which is index 161. The
        // limit is checked at each letter, so a long run of them can't overflow.
        column = column * 26 + (letter.unicode() - u'A' + 1);
        if (column > mostColumns)
            throw NotXlsx();
    }
    return column == 0 ? std::nullopt : std::optional(column - 1);
}

// A "%" in quotes or behind a backslash is only text.
bool showsPercent(QString format)
{
    // Parts in square brackets, such as [Red], go as well.
    static const QRegularExpression onlyText(QStringLiteral(R"("[^"]*"|\\.|\[[^\]]*\])"));
    return format.remove(onlyText).contains('%');
}

QString numberShown(double number, bool isPercent)
{
    if (isPercent)
        return numberShown(number * 100, false) + '%';
    // Below 1e15 a whole number fits into qint64 and is exact as a double.
    if (number == std::trunc(number) && std::abs(number) < 1e15)
        return QString::number(qint64(number));
    static const QRegularExpression zeros(QStringLiteral(R"(\.?0+\z)"));
    // 12.5 becomes "12.5000" and then "12.5". Four places also hide what doubles add: 0.07 * 100
    // is slightly more than 7, and still shows as "7%".
    return QString::number(number, 'f', 4).remove(zeros);
}

class Workbook {
public:
    explicit Workbook(const QByteArray &bytes) : m_archive(bytes)
    {
        if (!m_archive.isOpen())
            throw NotXlsx();
        readPercentStyles();
        readTexts();
    }

    QList<QStringList> firstSheet()
    {
        Xml sheet(part(firstSheetPath()));
        QList<QStringList> rows;
        while (sheet.next()) {
            if (!sheet.begins(u"row"))
                continue;
            if (QStringList row = readRow(sheet); !row.isEmpty())
                rows.append(std::move(row));
        }
        return rows;
    }

private:
    std::unique_ptr<QIODevice> optionalPart(const QString &name) const { return m_archive.part(name, largestPart); }
    std::unique_ptr<QIODevice> part(const QString &name) const
    {
        auto found = optionalPart(name);
        return found ? std::move(found) : throw NotXlsx();
    }

    QString firstSheetPath() const
    {
        const QString usual = QStringLiteral("xl/worksheets/sheet1.xml");
        auto workbook = optionalPart(QStringLiteral("xl/workbook.xml")), relations = optionalPart(QStringLiteral("xl/_rels/workbook.xml.rels"));
        if (!workbook || !relations)
            return usual;
        QString id;
        // The attribute is "r:id" in the file; its prefix is dropped, and "sheetId" is another
        // name.
        for (Xml xml(std::move(workbook)); id.isEmpty() && xml.next();)
            if (xml.begins(u"sheet"))
                id = xml.attribute(u"id");
        for (Xml xml(std::move(relations)); !id.isEmpty() && xml.next();) {
            if (!xml.begins(u"Relationship") || xml.attribute(u"Id") != id)
                continue;
            const QString target = xml.attribute(u"Target");
            // Targets count from the folder "xl" unless they begin with a slash:
            // "worksheets/sheet2.xml" and "/xl/worksheets/sheet2.xml" are the same part.
            return target.startsWith('/') ? target.mid(1) : "xl/" + target;
        }
        return usual;
    }

    void readPercentStyles()
    {
        auto styles = optionalPart(QStringLiteral("xl/styles.xml"));
        if (!styles)
            return;
        QSet<QString> percents{QStringLiteral("9"), QStringLiteral("10")};      // 0% and 0.00%
        int style = 0;
        // "cellStyleXfs" holds "xf" elements too. Counting those would shift the numbers by which
        // cells name their style.
        bool isForCells = false;
        for (Xml xml(std::move(styles)); xml.next();) {
            if (xml.begins(u"numFmt") && showsPercent(xml.attribute(u"formatCode")))
                percents.insert(xml.attribute(u"numFmtId"));
            else if (xml.begins(u"cellXfs"))
                isForCells = true;
            else if (xml.ends(u"cellXfs"))
                isForCells = false;
            else if (isForCells && xml.begins(u"xf")) {
                if (percents.contains(xml.attribute(u"numFmtId")))
                    m_percentStyles.insert(style);
                ++style;
            }
        }
    }

    void readTexts()
    {
        auto texts = optionalPart(QStringLiteral("xl/sharedStrings.xml"));
        if (!texts)
            return;
        for (Xml xml(std::move(texts)); xml.next();) {
            if (!xml.begins(u"si"))
                continue;
            // Empty texts are added as well, or the places of all later ones would be wrong.
            m_texts.append(textIn(xml));
            if (m_texts.size() > mostCells)
                throw NotXlsx();
        }
    }

    // What the element's "t" parts hold, without the readings that some write above it.
    static QString textIn(Xml &xml)
    {
        QString text;
        const int outside = xml.depth();
        // The depth counts the element itself, so its end tag goes below: an "si" at depth 2 ends
        // the loop at 1.
        for (int inText = 0, inReading = 0; xml.next() && xml.depth() >= outside;) {
            inText += xml.begins(u"t") - xml.ends(u"t");
            inReading += xml.begins(u"rPh") - xml.ends(u"rPh");
            if (xml.isText() && inText > 0 && inReading == 0)
                text += xml.text();
        }
        return text.trimmed();
    }

    QStringList readRow(Xml &xml)
    {
        QStringList row;
        qsizetype column = 0;
        const int inRow = xml.depth();
        while (xml.next() && xml.depth() >= inRow) {
            if (!xml.begins(u"c") || xml.depth() != inRow + 1)
                continue;
            // A cell that doesn't say where it is follows the one before: after "C5" comes index
            // 3.
            column = columnOf(xml.attribute(u"r")).value_or(column);
            if (column >= mostColumns)
                throw NotXlsx();
            const QString text = readCell(xml);
            if (!text.isEmpty()) {
                // Only text widens a row, so empty cells that merely have a style add nothing. A
                // reference may also go back to the left, which must not shorten the row.
                row.resize(std::max(row.size(), column + 1));
                row[column] = text;
                m_letters += text.size();
            }
            ++column;
        }
        // Gaps count too, as they take memory: a single text in column XFD counts as 16384 cells.
        m_cells += row.size();
        if (m_cells > mostCells || m_letters > mostLetters)
            throw NotXlsx();
        return row;
    }

    QString readCell(Xml &xml)
    {
        const QString type = xml.attribute(u"t");
        // Without an "s" toInt() gives 0, the first style, which is the default.
        const bool isPercent = m_percentStyles.contains(xml.attribute(u"s").toInt());
        if (type == u"inlineStr")
            return textIn(xml);
        const int inCell = xml.depth();
        std::optional<QString> value;                                 // of the first "v"
        bool isValue = false;
        while (xml.next() && xml.depth() >= inCell) {
            if (xml.begins(u"v") && xml.depth() == inCell + 1)
                isValue = !value;
            else if (xml.ends(u"v"))
                isValue = false;
            else if (xml.isText() && isValue)
                (value ? *value : value.emplace()) += xml.text();
        }
        return shown(value.value_or(QString()).trimmed(), type, isPercent);
    }

    QString shown(const QString &value, const QString &type, bool isPercent) const
    {
        bool isNumber = false;
        // The result of a formula that gives text, and an error such as #DIV/0!, are stored as
        // they are shown.
        if (value.isEmpty() || type == u"str" || type == u"e")
            return value;
        if (type == u"s") {
            const int place = value.toInt(&isNumber);
            // A place outside the list gives an empty text.
            return isNumber ? m_texts.value(place) : QString();
        }
        if (type == u"b")
            return value == u"1" ? QStringLiteral("TRUE") : QStringLiteral("FALSE");
        const double number = value.toDouble(&isNumber);
        return isNumber && std::isfinite(number) ? numberShown(number, isPercent) : value;
    }

    ZipArchive m_archive;
    QSet<int> m_percentStyles;
    QStringList m_texts;
    qsizetype m_cells = 0, m_letters = 0;
};

}

QList<QStringList> readXlsxTable(const QByteArray &workbook)
{
    return Workbook(workbook).firstSheet();
}
