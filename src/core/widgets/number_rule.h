#pragma once
// Lets digits and one point into a field. A comma in the place of the point is one: 2,5 is two and a half, never 25. With a third digit
// after it, it was one of thousands, and goes.
//     TextField { validator: NumberRule { decimals: 3 } }
#include <QtQml/qqmlregistration.h>
#include <QValidator>

class NumberRule : public QValidator {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int digits MEMBER m_digits FINAL)     // before the point
    Q_PROPERTY(int decimals MEMBER m_decimals FINAL)
public:
    using QValidator::QValidator;
    State validate(QString &text, int &cursor) const override;
    Q_INVOKABLE QString read(QString typed);         // without its commas; for a field that keeps other characters out itself

private:
    struct Reading {
        QString number, sinceComma;
    };
    Reading readingOf(QString typed) const;

    int m_digits = 9, m_decimals = 2;
    mutable QString m_sinceComma;                    // the number as it stands since its point was typed as a comma
};
