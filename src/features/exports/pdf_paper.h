#pragma once
// The pages of a PDF file and what is drawn on them: areas of colour and text in every script that dishes are named in, which
// readers can search and copy. Lengths are points. It needs no window and no UI thread.
#include <QColor>
#include <QHash>
#include <QRectF>
#include <QString>
#include <memory>

struct PdfInfo { QString title, author, subject; };

struct PdfStyle {
    double size = 8.4;
    QRgb colour = 0x111827;
    bool bold = false, right = false;
    int lines = 0;           // no more than these, the last one with "…"; 0: as many as it needs
    double spacing = 0;      // between letters, on top of the font's
};

class PdfPaper {
public:
    PdfPaper(QSizeF page, const PdfInfo &info);
    ~PdfPaper();

    QSizeF page() const { return m_page; }
    QSizeF sizeOf(const QString &text, const PdfStyle &style);                     // without wrapping
    double heightOf(const QString &text, const PdfStyle &style, double width);     // wrapped
    QString takeLines(QString &text, const PdfStyle &style, QSizeF room);          // those that fit, at least one; the rest stays

    void write(const QString &text, const PdfStyle &style, QPointF at, double width);
    void fill(const QRectF &area, QRgb colour, double radius = 0);
    void nextPage();
    QByteArray finish();                                                           // throws when anything went wrong

private:
    struct Tools;
    QSizeF lay(const QString &text, const PdfStyle &style, double width);

    QSizeF m_page;
    double m_ascent = 0;                                                           // of a font whose size is 1
    QByteArray m_bytes;
    QHash<QString, QSizeF> m_sizes;
    std::unique_ptr<Tools> m_tools;
};
