#pragma once
// One slip as receipt printers take it (ESC/POS), written line by line from the top. What a printer has no characters for
// becomes a picture. It is written on its printer's own thread: it gets values and touches nothing else. tests/gallery/slips.cpp
// shows how all slips come out.
#include "features/printing/raster.h"
#include "features/printing/slip_paper.h"
#include <QStringList>

class TextImages;

class EscPos {
public:
    enum class Align { Left, Center };
    struct Size { int width = 1, height = 1; };   // 1 to 8 times the usual

    explicit EscPos(const SlipPaper &paper, TextImages *images = nullptr);   // without images "?" stands for them

    const SlipPaper &paper() const { return m_paper; }
    int lineChars() const { return m_paper.chars() / m_size.width; }   // at the present size

    void text(const QString &text);
    void pair(const QString &left, QString right);   // an amount at the end of its line
    void columns(const QStringList &cells);          // a row of the table on wide paper: a name and up to three figures
    void rule(QChar character = u'-');
    void title(const QString &text, Size size = {1, 1});
    void banner(const QString &text, const QStringList &lines, bool inverted = true, QChar ruleCharacter = u'=');
    void cancelled(const QStringList &lines);
    // Draws a text whether the printer has its characters or not; its further lines begin after the prefix, which takes at
    // least that many dots. False when that can't be done.
    bool smooth(const QString &text, const QString &prefix, double scale, int prefixWidth = 0);

    void bold(bool on);
    void align(Align align);
    void size(Size size);
    void reverse(bool on);
    void feed(int lines = 1);
    void cut();

    void raster(const Raster &logo);
    void qr(const QByteArray &text);         // drawn by the printer
    void rasterQr(const QByteArray &text);   // drawn here

    const QByteArray &bytes() const { return m_bytes; }
    static QByteArray drawerKick(int pin);   // opens the cash drawer at pin 2 or 5

private:
    void put(std::initializer_list<int> bytes);
    void line(const QString &text);
    void lines(const QStringList &texts);
    bool image(const QString &text);
    void dots(const Raster &picture, int blankRows = 0);

    SlipPaper m_paper;
    TextImages *m_images;
    QByteArray m_bytes;
    Size m_size;
    bool m_bold = false;
    Align m_align = Align::Left;
};
