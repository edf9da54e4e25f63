/*
 * Holds the state behind the tip dialog and offers it to QML. The editable part is the kind, the
 * typed text and the chosen staff; the getters compute the rest from these and from the question,
 * which is why the changing properties share one changed() signal. The invokables alter that
 * state, and save() and remove() end the question through answered().
 */
#pragma once
#include "features/staff/team.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// The tip of an open bill: how much, and for whom.
class TipForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(bool isNew READ isNew CONSTANT FINAL)
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QVariant presets READ presets NOTIFY changed FINAL)           // {text, chosen}
    Q_PROPERTY(bool percent MEMBER m_percent WRITE setPercent NOTIFY changed FINAL)
    Q_PROPERTY(QString value MEMBER m_value WRITE setValue NOTIFY changed FINAL)     // as typed
    Q_PROPERTY(QString hint READ hint NOTIFY changed FINAL)                  // what the percentage comes to
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
    Q_PROPERTY(bool pooled READ isPooled NOTIFY changed FINAL)
    Q_PROPERTY(QVariant people READ people NOTIFY changed FINAL)             // {id, name, chosen}
    Q_PROPERTY(QString shares READ shares NOTIFY changed FINAL)
    Q_PROPERTY(QString saveLabel READ saveLabel NOTIFY changed FINAL)
public:
    TipForm(Restaurant restaurant, TipQuestion question);
    bool isNew() const { return !m_question.tip; }
    QString symbol() const { return m_symbol.trimmed(); }
    QVariantList presets() const;
    void setPercent(bool percent);
    void setValue(const QString &text);
    QString hint() const;
    // Pooling has no flag of its own: it is the empty staff list, which pool() makes and toggle()
    // also reaches by removing the last person.
    bool isPooled() const { return m_staff.empty(); }
    QVariantList people() const;
    QString shares() const;
    QString saveLabel() const;
    Q_INVOKABLE void take(int preset);
    Q_INVOKABLE void pool();
    Q_INVOKABLE void toggle(const QString &staffId);
    // Answers with a TipChoice that was given no tip, where save() puts one in.
    Q_INVOKABLE void remove() { emit answered(QVariant::fromValue(TipChoice())); }
    Q_INVOKABLE void save();

signals:
    void changed();

protected:
    void start() override;

private:
    std::optional<double> typed() const;                                     // per cent or paise
    qint64 amount() const;

    // The constructor initialises m_symbol and m_staff from these two, so they have to stay
    // declared before them.
    const Restaurant m_restaurant;
    const TipQuestion m_question;
    const QString m_symbol;
    // Null until start().
    std::shared_ptr<Live<QList<TeamMember>>> m_team;
    bool m_percent = true;
    QString m_value, m_error;
    std::vector<Actor> m_staff;                                              // in the order in which they were chosen
};
