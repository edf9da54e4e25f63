#pragma once
// Text as a thermal printer can print it: plain ASCII in lines of a fixed number of characters.
#include <QStringList>

QString ascii(const QString &text);       // "Rs." for "₹", "?" for what has no stand-in
bool needsImage(const QString &text);     // holds something that ascii() would make a "?" of

// Lines of at most `width` characters. An indent goes on in each further line of its paragraph.
QStringList wrap(const QString &text, qsizetype width);
QStringList wrapEvenly(const QString &text, qsizetype width);   // for the middle of the paper: no word is left alone on the last line
