/*
 * Turns a table into blocks of known height, then lays blocks out on pages. tableBlocks() settles
 * the column widths once and measures each row; the blocks it returns hold copies of their cells,
 * so they outlive the table. drawPages() places blocks by height alone and queues the drawing,
 * which starts once the last block has its page. Measuring and drawing happen at different times,
 * so both must use the same style and the same width inside the padding.
 */
#include "features/exports/pdf_pages.h"
#include <algorithm>
#include <numeric>

namespace {

constexpr double padX = 5, padY = 4, narrowest = 80;
constexpr QRgb green = 0x089949, white = 0xffffff, zebra = 0xf7f9f8, tint = 0xe8f5ee, grey = 0xe5e7eb;

struct Columns {
    double left;
    QList<double> widths;
    QList<qsizetype> right;

    double width() const { return std::accumulate(widths.cbegin(), widths.cend(), 0.0); }
};

struct Line {
    double height = 0;
    QRgb colour = grey;
};

struct RowLook {
    PdfStyle style;
    QRgb ground = white;
    Line above = {}, below = {};
};

// Needs at least one cell, and a width in `columns` for each. The closure takes everything by
// value, for it runs long after this call.
PdfBlock rowBlock(PdfPaper &paper, const QStringList &cells, const std::shared_ptr<const Columns> &columns, const RowLook &look)
{
    QList<double> heights;
    for (qsizetype i = 0; i < cells.size(); ++i)
        heights.append(paper.heightOf(cells[i], look.style, columns->widths[i] - 2 * padX));
    const double height = *std::max_element(heights.cbegin(), heights.cend()) + 2 * padY, line = paper.sizeOf(QStringLiteral("0"), look.style).height();
    // The row's height is settled above from the true heights; this changes where a text starts.
    // With a line of 12, a cell 16 high counts as 12 and starts level with its neighbours, while
    // two lines of 24 keep their height and are centred.
    for (double &text : heights)
        text = text < 1.5 * line ? line : text;      // so that all scripts of a row stand on one line
    return {height, [=](PdfPaper &paper, double top) {
        const double width = columns->width();
        paper.fill({columns->left, top, width, height}, look.ground);
        // Both lines are painted over the ground and inside the row's height, so they take no room
        // of their own. A height of 0 paints nothing.
        paper.fill({columns->left, top, width, look.above.height}, look.above.colour);
        paper.fill({columns->left, top + height - look.below.height, width, look.below.height}, look.below.colour);
        PdfStyle style = look.style;
        double x = columns->left;
        // The increment adds the width of the column just written and then moves on to the next.
        for (qsizetype i = 0; i < cells.size(); x += columns->widths[i++]) {
            style.right = columns->right.contains(i);
            paper.write(cells[i], style, {x + padX, top + (height - heights[i]) / 2}, columns->widths[i] - 2 * padX);
        }
    }};
}

// As wide as what they hold; the wide ones share the rest. Should that be too little, the widest of the others wrap as well.
QList<double> widthsOf(PdfPaper &paper, const PdfTable &table, double room)
{
    QList<double> widths;
    for (qsizetype i = 0; i < table.columns.size(); ++i) {
        double widest = paper.sizeOf(table.columns[i], {.size = table.textSize, .bold = true}).width();
        for (const QStringList &row : table.rows)
            widest = std::max(widest, paper.sizeOf(row[i], {.size = table.textSize}).width());
        if (table.totals)
            widest = std::max(widest, paper.sizeOf(table.totals->at(i), {.size = table.textSize, .bold = true}).width());
        // The hundredth is slack: without it, taking the padding off again could leave a hair less
        // than the text needs, and it would wrap.
        widths.append(widest + 2 * padX + 0.01);
    }
    // What the wide columns measured is dropped, so that rest() tells what the others leave.
    for (const qsizetype wide : table.wide)
        widths[wide] = 0;
    const auto rest = [&] { return room - std::accumulate(widths.cbegin(), widths.cend(), 0.0); };
    // What the wide columns need together. With 500 points and 4 columns each gets at least
    // min(80, 500 / 5) = 80, with 9 columns min(80, 50) = 50. Dividing by one more than the
    // columns keeps this below the room, so the loop below comes to an end.
    const double least = std::min(narrowest, room / double(widths.size() + 1)) * double(table.wide.size());
    // Takes a tenth off whichever column is widest at the time, so narrow ones such as figures are
    // touched last: 200 and 100 become 180 and 100, then 162 and 100.
    while (rest() < least)
        *std::max_element(widths.begin(), widths.end()) *= 0.9;
    if (table.wide.isEmpty()) {
        // Without wide columns the table still fills the room: widths that sum to 400 in 500
        // points all grow by 1.25.
        const double growth = room / (room - rest());
        std::ranges::for_each(widths, [growth](double &width) { width *= growth; });
    } else {
        const double share = rest() / double(table.wide.size());
        for (const qsizetype wide : table.wide)
            widths[wide] = share;
    }
    return widths;
}

}

QList<PdfBlock> tableBlocks(PdfPaper &paper, const PdfTable &table, const PdfFrame &frame)
{
    const QRectF room = frame.room(paper);
    const auto columns = std::make_shared<const Columns>(Columns{room.left(), widthsOf(paper, table, room.width()), table.right});
    const PdfStyle plain{.size = table.textSize}, bold{.size = table.textSize, .bold = true};
    const auto head = std::make_shared<const PdfBlock>(
        rowBlock(paper, table.columns, columns, {.style = {.size = table.textSize, .colour = white, .bold = true}, .ground = green}));
    // The most a row may take on a page below the head. It is measured on the first page; later
    // ones have no less room, as their top margin is no larger.
    const double highest = room.height() - head->height;
    QList<PdfBlock> blocks;
    for (qsizetype i = 0; i < table.rows.size(); ++i) {
        const bool last = i == table.rows.size() - 1 && !table.totals;
        const RowLook look{.style = plain, .ground = i % 2 ? zebra : white, .below = {last ? 0.6 : 0.3}};
        QStringList rest = table.rows[i];
        // Runs at least once, so a row of empty texts still gets its block. takeLines() removes
        // what it returns from `rest`: with 492 points for text and lines of 12, a cell of 92
        // lines goes into blocks of 41, 41 and 10.
        do {
            PdfBlock block = rowBlock(paper, rest, columns, look);
            if (block.height > highest) {   // than a page: what doesn't fit goes on in a row of its own
                QStringList fitting;
                for (qsizetype k = 0; k < rest.size(); ++k)
                    fitting.append(paper.takeLines(rest[k], plain, {columns->widths[k] - 2 * padX, highest - 2 * padY}));
                block = rowBlock(paper, fitting, columns, look);
            } else {
                rest.clear();
            }
            block.head = head;
            blocks.append(block);
        } while (!rest.join(QString()).isEmpty());
    }
    if (table.totals) {
        const PdfBlock sum = rowBlock(paper, *table.totals, columns, {.style = bold, .ground = tint, .above = {0.8, green}, .below = {0.6}});
        // Joined into one block, the last row and the totals can't be parted by a page break. If
        // both together are higher than a page they stay two blocks.
        if (!table.rows.isEmpty() && blocks.last().height + sum.height <= highest) {     // it never stands alone on a page
            const PdfBlock row = blocks.takeLast();
            blocks.append({row.height + sum.height, [row, sum](PdfPaper &paper, double top) {
                row.draw(paper, top);
                sum.draw(paper, top + row.height);
            }});
        } else {
            blocks.append(sum);
        }
        // The joined block is a new one and has no head yet.
        blocks.last().head = head;
    }
    return blocks;
}

void drawPages(PdfPaper &paper, const QList<PdfBlock> &blocks, const PdfFrame &frame)
{
    const double last = paper.page().height() - frame.margins.bottom();
    // The steps hold this by reference and read it when they run, which gives them the final
    // count.
    int pages = 1;
    double top = frame.margins.top(), y = top;
    std::shared_ptr<const PdfBlock> head;
    QList<std::function<void()>> steps{[&] { frame.draw(paper, 1, pages); }};   // taken once all pages are counted
    const auto add = [&](const PdfBlock &block) {
        // `y` is copied, as it moves on; the block is held by reference, which works because the
        // steps run before this function returns.
        if (block.draw)
            steps.append([&, y] { block.draw(paper, y); });
        y += block.height;
    };
    for (const PdfBlock &block : blocks) {
        // A block that starts a page stays there even if it is too high, or it would leave an
        // empty page behind. A head still to be drawn counts: with the end at 800 and y at 760, a
        // row of 20 fits, but not with a head of 25.
        if (y > top && y + block.height + (block.head && block.head != head ? block.head->height : 0) > last) {
            // `page` is counted up when the step is queued and keeps its own number, unlike
            // `pages`.
            steps.append([&, page = ++pages] { paper.nextPage(), frame.draw(paper, page, pages); });
            y = top = frame.laterTop;
            // Forgetting the head makes the next row draw it again on the new page.
            head = nullptr;
        }
        if (block.head && block.head != head)
            add(*block.head);
        add(block);
        // Heads are compared by pointer, so rows of one table must share theirs. A block without a
        // head resets this.
        head = block.head;
    }
    for (const auto &step : steps)
        step();
}
