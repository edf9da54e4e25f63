#pragma once
// The forms of the dialogs that ask for one number or one short text.
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class NumberForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
public:
    using Parse = std::function<QVariant(const QString &text)>;   // gives the answer, or nothing for what is none
    explicit NumberForm(Parse parse) : m_parse(std::move(parse)) {}
    Q_INVOKABLE bool accepts(const QString &text) const { return m_parse(text).isValid(); }
    Q_INVOKABLE void submit(const QString &text);
    Q_INVOKABLE void refuseDish();           // that was scanned meanwhile

private:
    Parse m_parse;
};

struct TextQuestion;

class TextForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(int longest READ longest CONSTANT FINAL)
public:
    explicit TextForm(const TextQuestion &question);
    int longest() const { return m_asTyped ? 32767 : 40; }
    Q_INVOKABLE bool accepts(const QString &text) const { return m_mayEmpty || !text.trimmed().isEmpty(); }
    Q_INVOKABLE QString withSuggestion(const QString &text, const QString &suggestion) const;
    Q_INVOKABLE void submit(const QString &text);

private:
    const bool m_appends, m_asTyped, m_mayEmpty;
};
