/*
 * Checks that the change signals of a row list are enough to keep a copy of it right. A mirror
 * applies each insertion, removal, move and update it is told of, and after each call of show() it
 * must equal the list. A second test counts the signals, so that many new rows do not arrive one
 * by one.
 */
#include "core/widgets/row_list.h"
#include <gtest/gtest.h>
#include <random>

namespace {

struct Row {
    int id = 0, value = 0;
    QString key() const { return QString::number(id); }
    bool operator==(const Row &) const = default;
};

class Rows : public RowList<Row> {
    QVariant data(const QModelIndex &, int) const override { return {}; }
};

// What a view shows that believes all it is told.
class View {
public:
    explicit View(const Rows &rows) : shown(rows.rows()), m_rows(rows)
    {
        QObject::connect(&rows, &Rows::rowsInserted, [this](const QModelIndex &, int first, int last) {
            ++changes;
            // Copies from the list while the signal is handled, so the new rows must already stand
            // at first to last by then.
            shown.insert(shown.begin() + first, m_rows.rows().begin() + first, m_rows.rows().begin() + last + 1);
        });
        QObject::connect(&rows, &Rows::rowsRemoved, [this](const QModelIndex &, int first, int last) {
            ++changes;
            shown.erase(shown.begin() + first, shown.begin() + last + 1);
        });
        QObject::connect(&rows, &Rows::rowsMoved, [this](const QModelIndex &, int from, int, const QModelIndex &, int to) {
            ++changes;
            // Carries one row up from `from` to `to` and shifts those between down by one. This
            // works only for to <= from.
            std::rotate(shown.begin() + to, shown.begin() + from, shown.begin() + from + 1);
        });
        QObject::connect(&rows, &Rows::dataChanged, [this](const QModelIndex &at) {
            ++changes;
            shown[size_t(at.row())] = m_rows.rows()[size_t(at.row())];
        });
    }
    std::vector<Row> shown;
    int changes = 0;

private:
    const Rows &m_rows;
};

}

TEST(RowList, TellsAViewAllThatDiffers)
{
    // The fixed seed repeats the same 300 lists on each run, so a failing step can be found again.
    std::mt19937 random(7);
    Rows rows;
    View view(rows);
    for (int step = 0; step < 300; ++step) {
        std::vector<Row> next;
        for (int id = 0; id < 12; ++id) {
            if (random() % 3)
                next.push_back({id, int(random() % 2)});
        }
        if (step % 2)
            std::ranges::shuffle(next, random);
        rows.show(next);
        ASSERT_EQ(rows.rows(), next) << step;
        ASSERT_EQ(view.shown, next) << step;
    }
}

TEST(RowList, TellsOnceOfManyNewRows)
{
    std::vector<Row> all;
    for (int id = 0; id < 1000; ++id)
        all.push_back({id});
    Rows rows;
    rows.show({all[400]});
    View view(rows);
    rows.show(all);
    // Row 400 stays, so rows 0 to 399 arrive in one signal and 401 to 999 in another.
    EXPECT_EQ(view.changes, 2);                // above and below the one that was there
}
