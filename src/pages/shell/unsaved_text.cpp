#include "pages/shell/unsaved_text.h"
#include "pages/dialogs/dialogs.h"
#include "pages/forms/record_form.h"
#include <QQmlEngine>
#include <QQuickItem>
#include <QWindow>
#include <algorithm>

// The form's own page, or what is open in its place.
static const QObject *inSight(const QObject *form)
{
    const auto isSeen = [](const QObject *object) {
        const auto *item = qobject_cast<const QQuickItem *>(object);
        return item && item->isVisible() && qmlContext(item);
    };
    while (form && !isSeen(form))
        form = form->parent();
    return form;
}

Task<bool> mayLoseTypedText(QWindow &window)
{
    const auto forms = window.findChildren<RecordForm *>();
    const auto form = std::ranges::find_if(forms, &RecordForm::isUnsaved);
    if (form == forms.end())
        co_return true;
    window.setVisible(true);                 // it may have been closed to the tray
    co_return co_await askToConfirm(inSight(*form), {.title = "Close without saving?", .message = "What you typed into a form is not saved yet.",
                                                     .confirmLabel = "Close", .cancel = "Keep editing", .danger = true});
}
