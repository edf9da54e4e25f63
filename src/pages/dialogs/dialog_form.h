#pragma once
// For dialogs that a page has of its own. The QML file has a `required property` for its form, which knows what the dialog
// shows, does what its controls say, and gives the answer.
//
//     const auto amount = co_await askForm<qint64>(page, "NumberDialog", new NumberForm(…), {{"title", "Tea"}});
#include "core/widgets/page_controller.h"
#include <QVariant>

class DialogForm : public PageController {
    Q_OBJECT
public:
    using PageController::PageController;
    Q_INVOKABLE virtual void refuseDish();   // that was scanned meanwhile

signals:
    void answered(const QVariant &answer);   // closes the dialog

protected:
    void start() override {}
};

// Lives as long as its dialog. `name` is that of the dialog's file, which each user interface has for itself.
Task<QVariant> askWithForm(const QObject *page, QString name, DialogForm *form, QVariantMap properties);

// A dialog or sheet around a RecordForm, such as a FormDialog or FormSheet. Gives what the form has stored; nothing: cancelled, or deleted.
Task<QVariant> askForRecord(const QObject *page, QString name, QVariantMap properties);

template <class Answer>
Task<std::optional<Answer>> askForm(const QObject *page, QString name, DialogForm *form, QVariantMap properties = {})
{
    const QVariant answer = co_await askWithForm(page, std::move(name), form, std::move(properties));
    if (!answer.isValid())
        co_return std::nullopt;
    co_return std::optional<Answer>(std::in_place, answer.value<Answer>());      // one that may be empty is still an answer
}
