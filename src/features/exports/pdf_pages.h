#pragma once
// Puts blocks below each other on as many pages as they need. Pages are counted before the first is drawn, so each can say
// "Page 3 of 12".
#include "features/exports/pdf_paper.h"
#include <QMarginsF>
#include <QStringList>
#include <functional>
#include <optional>

struct PdfBlock {
    double height;
    std::function<void(PdfPaper &, double top)> draw = {};   // nothing: a space
    std::shared_ptr<const PdfBlock> head = {};               // of its table: drawn above the first row, and again on every page
};

struct PdfFrame {
    QMarginsF margins;                                       // where no block comes
    double laterTop;                                         // the margin above, from the second page on; no larger than the first
    std::function<void(PdfPaper &, int page, int pages)> draw;

    QRectF room(const PdfPaper &paper) const { return QRectF({}, paper.page()).marginsRemoved(margins); }   // of the first page
};
void drawPages(PdfPaper &paper, const QList<PdfBlock> &blocks, const PdfFrame &frame);

struct PdfTable {
    QStringList columns = {};
    QList<QStringList> rows = {};                            // each with a text for every column
    std::optional<QStringList> totals = {};
    QList<qsizetype> right = {}, wide = {};                  // columns of figures; those that share what the others leave
    double textSize = 8.4;
};
QList<PdfBlock> tableBlocks(PdfPaper &paper, const PdfTable &table, const PdfFrame &frame);
