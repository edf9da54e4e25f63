#pragma once
// Asks for a day or for a period.
//
//     const auto day = co_await askForDay(page, {.title = "Show bills of", .selected = m_day, .today = today});
#include "features/money/history_period.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/widgets/calendar.h"

struct DayQuestion {
    QString title;
    QDate selected, today;
    QDate first = {}, last = {};             // that can be chosen; else from the month three years ago until today
    std::function<QString(QDate)> caption = {};                                    // below "Today" and the like, such as "12 bills"
};
Task<std::optional<QDate>> askForDay(const QObject *page, DayQuestion question);
Task<std::optional<DateRange>> askForPeriod(const QObject *page, QDate today, std::optional<DateRange> before = {});

class DayForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by askForDay().")
    Q_PROPERTY(Calendar *calendar READ calendar CONSTANT FINAL)
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(int selected READ selected CONSTANT FINAL)
    Q_PROPERTY(QVariant quick READ quick NOTIFY changed FINAL)                     // {text, caption, day, allowed}
public:
    explicit DayForm(DayQuestion question);
    Calendar *calendar() { return &m_calendar; }
    QString title() const { return m_question.title; }
    int selected() const { return dayKey(m_question.selected); }
    QVariantList quick() const;
    Q_INVOKABLE void pick(int day);

signals:
    void changed();                          // for those who know that the captions have

private:
    const DayQuestion m_question;
    Calendar m_calendar;
};

class PeriodForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by askForPeriod().")
    Q_PROPERTY(Calendar *calendar READ calendar CONSTANT FINAL)
    Q_PROPERTY(int from READ from NOTIFY changed FINAL)
    Q_PROPERTY(int to READ to NOTIFY changed FINAL)
    Q_PROPERTY(QString fromText READ fromText NOTIFY changed FINAL)                // "Fri, 25 Dec"
    Q_PROPERTY(QString toText READ toText NOTIFY changed FINAL)
public:
    PeriodForm(QDate today, std::optional<DateRange> before);
    Calendar *calendar() { return &m_calendar; }
    int from() const { return dayKey(m_period.first); }
    int to() const { return dayKey(m_period.last); }
    QString fromText() const;
    QString toText() const;
    Q_INVOKABLE void setFrom(int day);       // the other end follows where it has to
    Q_INVOKABLE void setTo(int day);
    Q_INVOKABLE void show() { emit answered(QVariant::fromValue(m_period)); }

signals:
    void changed();

private:
    void set(QDate from, QDate to);

    const QDate m_today;
    DateRange m_period;
    Calendar m_calendar;
};
