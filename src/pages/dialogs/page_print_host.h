#pragma once
// Asks the person at a desktop page what to do when something doesn't print. `page` is any object of the page, such as its
// controller; while another one is open, the question shows over that.
#include "features/printing/print_host.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

std::shared_ptr<PrintHost> pagePrintHost(const QObject *page);

// For its dialog.
class PrintForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made when something doesn't print.")
    Q_PROPERTY(QString message READ message CONSTANT FINAL)
    Q_PROPERTY(QString main READ main CONSTANT FINAL)
    Q_PROPERTY(QString handOver READ handOver CONSTANT FINAL)
    Q_PROPERTY(QString settings READ settings CONSTANT FINAL)
public:
    enum Answer { Main = PrintQuestion::Main, Settings = PrintQuestion::Settings, HandOver = PrintQuestion::HandOver };
    Q_ENUM(Answer)
    explicit PrintForm(PrintQuestion question) : m_question(std::move(question)) {}

    QString message() const { return m_question.message; }
    QString main() const { return m_question.main; }
    QString handOver() const { return m_question.handOver.value_or(QString()); }
    QString settings() const { return m_question.settings.value_or(QString()); }
    Q_INVOKABLE void choose(int answer) { emit answered(answer); }

private:
    const PrintQuestion m_question;
};
