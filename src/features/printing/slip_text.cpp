#include "features/printing/slip_text.h"
#include <algorithm>
#include <utility>

namespace {

struct StandIn {
    char32_t character;
    const char *text;
};
constexpr StandIn standIns[] = {
    {U'₹', "Rs."}, {U'–', "-"}, {U'—', "-"}, {U'·', "-"}, {U'‘', "'"}, {U'’', "'"}, {U'“', "\""}, {U'”', "\""}, {U'…', "..."},
    {U'•', "*"},   {U'×', "x"}, {U'é', "e"}, {U'è', "e"}, {U'á', "a"}, {U'à', "a"}, {U'ó', "o"},  {U'ñ', "n"},  {U'ü', "u"},
    {U'ç', "c"},   {U'\u00A0', " "},
};

constexpr char32_t firstBeyondAscii = 128;

const char *standInFor(char32_t character)
{
    const auto found = std::ranges::find(standIns, character, &StandIn::character);
    return found == std::end(standIns) ? nullptr : found->text;
}

// Adds at least one line even for an empty paragraph, so blank lines survive. Blanks between words
// are kept too, as empty words from split().
void wrapParagraph(const QString &paragraph, qsizetype width, QStringList &lines)
{
    const auto start = std::ranges::find_if_not(paragraph, [](QChar letter) { return letter.isSpace(); });
    const qsizetype blanks = start - paragraph.begin();
    // At most half the width, so at least one character of room is left and the loop that cuts
    // long words comes to an end.
    const QString indent(std::min(blanks, width / 2), u' ');
    const qsizetype room = width - indent.size();
    QString line;
    const auto endLine = [&] { lines << indent + std::exchange(line, {}); };
    for (QString word : paragraph.mid(blanks).split(u' ')) {
        if (!line.isEmpty() && line.size() + 1 + word.size() > room)
            endLine();
        // A word too long for a line is cut: 25 letters with room for 10 give 10, 10 and 5. By now
        // the line before it has been ended, so the order is kept.
        for (; word.size() > room; word.remove(0, room))
            lines << indent + word.left(room);
        line += line.isEmpty() ? word : u' ' + word;
    }
    endLine();
}

}

QString ascii(const QString &text)
{
    QString plain;
    plain.reserve(text.size());
    // Going by code points makes a character outside the basic plane one "?" and not two.
    for (const char32_t character : QString(text).replace(QLatin1String("\r\n"), QLatin1String("\n")).toUcs4()) {
        if (character >= firstBeyondAscii) {
            const char *standIn = standInFor(character);
            plain += QLatin1String(standIn ? standIn : "?");
        } else {
            // Tabs and other control characters become blanks, as a printer could take them for
            // commands. Line feeds stay for wrap() to split at.
            plain += character < U' ' && character != U'\n' ? u' ' : QChar(char16_t(character));
        }
    }
    return plain;
}

bool needsImage(const QString &text)
{
    const auto hasNone = [](char32_t character) { return character >= firstBeyondAscii && !standInFor(character); };
    return std::ranges::any_of(text.toUcs4(), hasNone);
}

QStringList wrap(const QString &text, qsizetype width)
{
    if (width < 1)
        return {text};
    QStringList lines;
    for (const QString &paragraph : text.split(u'\n'))
        wrapParagraph(paragraph, width, lines);
    return lines;
}

// Narrows the lines for as long as their number doesn't grow. "aa bb cc dd" at 8 gives "aa bb cc"
// and "dd"; at 7 it gives "aa bb" and "cc dd", which stays down to 5, and at 4 it would take four
// lines, so the loop ends.
QStringList wrapEvenly(const QString &text, qsizetype width)
{
    QStringList lines = wrap(text, width);
    qsizetype longestWord = 1;
    for (const QString &word : text.simplified().split(u' '))
        longestWord = std::max(longestWord, word.size());
    // Going below the longest word would cut it. If that word is already wider than the lines,
    // nothing is narrowed.
    while (lines.size() > 1 && --width >= longestWord) {
        const QStringList narrower = wrap(text, width);
        if (narrower.size() > lines.size())
            break;
        lines = narrower;
    }
    return lines;
}
