#pragma once
// A cashier who clicks, types and presses anything at any moment. The same seed does the same again, as far as the till
// shows the same.
#include "app/till.h"
#include <QFile>
#include <random>

class QQuickItem;

class CarelessCashier {
public:
    CarelessCashier(Till &till, int seed);

    void act();                              // one thing, at times twice in a row
    void giveUp();                           // Escape, Escape, F2: searches a dish, whatever was open. Throws when nothing leads there.

    bool isAsked() const { return dialog(); }
    const QObject *notice() const;           // the last one, if it still shows

    // What was done is written to careless-SEED.txt at once: it outlives a crash.
    void write(const QString &deed);
    QString lastDeeds();

private:
    struct Deed {
        int weight;
        void (CarelessCashier::*act)();
    };
    static const std::vector<Deed> all;

    void clickSomething();
    void clickDish();
    void clickAnywhere();
    void pressSomething();
    void holdSomething();
    void typeSomething();
    void scan();
    void answer();
    void followHabit();
    void sell();
    void lookAway();
    void drag();
    void scroll();
    void resize();

    template <class List>
    const auto &oneOf(const List &list) { return list[m_random() % std::size(list)]; }
    QPoint somewhere();
    QQuickItem *dialog() const;              // the one on top, if any is open
    QList<QQuickItem *> controls() const;    // that can be clicked now
    void click(QQuickItem *item);
    void click(const QString &name);         // nothing when it isn't there
    void press(const QString &keys);
    void type(const QString &text);
    void breathe();

    Till &m_till;
    const int m_seed;
    int m_step = 0;
    std::mt19937 m_random;
    QFile m_deeds;
};
