#pragma once
// Keeps out of a field what doesn't belong there, also when it is pasted:
//     TextField { validator: TextRule { characters: "0-9A-Z"; capitals: true; most: 15 } }
#include <QtQml/qqmlregistration.h>
#include <QValidator>

class TextRule : public QValidator {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString characters MEMBER m_characters FINAL)   // as in the brackets of a regular expression; empty: all
    Q_PROPERTY(bool capitals MEMBER m_capitals FINAL)          // small letters become large
    Q_PROPERTY(int most MEMBER m_most FINAL)                   // characters
public:
    using QValidator::QValidator;
    State validate(QString &text, int &cursor) const override;

private:
    QString kept(QString text) const;

    QString m_characters;
    bool m_capitals = false;
    int m_most = 1000;
};
