#pragma once
// The months between two days, for whatever lets people pick one. Days are written as in bills: 20261231.
#include "core/widgets/page_controller.h"
#include <QDate>
#include <QtQml/qqmlregistration.h>

int dayKey(QDate day);                       // the other way round: dayDate()

class Calendar : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int first READ first WRITE setFirst NOTIFY changed FINAL)           // that can be picked
    Q_PROPERTY(int last READ last WRITE setLast NOTIFY changed FINAL)              // else today
    Q_PROPERTY(int today READ today NOTIFY changed FINAL)
    Q_PROPERTY(int months READ months NOTIFY changed FINAL)
public:
    explicit Calendar(QObject *parent = nullptr) : PageController(parent) {}
    Calendar(QDate first, QDate last, QDate today, QObject *parent) : PageController(parent), m_first(first), m_last(last), m_today(today) {}

    int first() const { return dayKey(m_first); }
    int last() const { return dayKey(lastDay()); }
    int today() const { return dayKey(m_today); }
    void setFirst(int day);
    void setLast(int day);                   // 0: today

    int months() const { return monthsUntil(lastDay()) + 1; }
    Q_INVOKABLE int monthOf(int day) const;                  // the nearest that is offered
    Q_INVOKABLE QString titleOf(int month) const;            // "March 2026"
    Q_INVOKABLE QVariantList daysOf(int month) const;        // six weeks of {day, number, allowed, today}; the number is 0 outside the month
    Q_INVOKABLE int moved(int day, int days, int months = 0) const;       // as far as can be picked
    Q_INVOKABLE QString textOf(int day) const;               // "7 Mar 2026"
    bool allows(QDate day) const { return day >= m_first && day <= lastDay(); }

signals:
    void changed();

protected:
    void start() override;

private:
    void followToday();
    QDate lastDay() const { return m_last.isValid() ? m_last : m_today; }
    int monthsUntil(QDate day) const;

    QDate m_first{2020, 1, 1}, m_last, m_today;
};
