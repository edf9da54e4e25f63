#pragma once
// The forms of the dialogs that ask for one number or one short text.
#include "features/hardware/scale_service.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class NumberForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString scaleText READ scaleText NOTIFY weighed FINAL)    // "Scale: 0.25"; empty: there is none to weigh it on
    Q_PROPERTY(QString weight READ weight NOTIFY weighed FINAL)          // on the scale, as it would be typed; empty: nothing
    Q_PROPERTY(bool isSettled READ isSettled NOTIFY weighed FINAL)
public:
    using Parse = std::function<QVariant(const QString &text)>;   // gives the answer, or nothing for what is none
    explicit NumberForm(Parse parse, QString unit = {}) : m_parse(std::move(parse)), m_unit(std::move(unit)) {}
    QString scaleText() const;
    QString weight() const;
    bool isSettled() const;
    Q_INVOKABLE bool accepts(const QString &text) const { return m_parse(text).isValid(); }
    Q_INVOKABLE void submit(const QString &text);
    void refuseDish() override;

signals:
    void weighed();

protected:
    void start() override;

private:
    QString inUnit(const ScaleReading &reading) const;

    Parse m_parse;
    const QString m_unit;
    std::shared_ptr<ScaleService> m_scale;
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
