/*
 * Searches a window for typed text that would be lost and asks about it before closing. All
 * questions are gathered first and then put one after another; the first no ends it.
 */
#include "pages/shell/unsaved_text.h"
#include "pages/counter/counter_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/forms/record_form.h"
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>
#include <algorithm>

// The form's own page, or what is open in its place.
static const QObject *inSight(const QObject *form)
{
    // Climbs from the form to the nearest visible item that has a QML context. It follows the
    // visual parent where there is one and the owning object elsewhere, so it also gets out of a
    // controller that is no item.
    for (const QObject *object = form; object;) {
        const auto *item = qobject_cast<const QQuickItem *>(object);
        if (item && item->isVisible() && qmlContext(item))
            return item;
        object = item && item->parentItem() ? item->parentItem() : object->parent();
    }
    return nullptr;
}

// Pages of a stack are no children of the window, but of what it shows.
template <class Found>
static void findIn(QObject *object, QList<Found *> &found)
{
    if (auto *one = qobject_cast<Found *>(object))
        found << one;
    // Child items are left to the second loop. Many have both an owner and a visual parent, and
    // following both would find them twice.
    for (QObject *child : object->children())
        if (!qobject_cast<QQuickItem *>(child))
            findIn(child, found);
    if (const auto *item = qobject_cast<QQuickItem *>(object))
        for (QQuickItem *shown : item->childItems())
            findIn(shown, found);
}

Task<bool> mayLoseTypedText(QWindow &window)
{
    QList<std::pair<QPointer<const QObject>, Confirmation>> questions;
    // The cast is unchecked: the window must be a QQuickWindow.
    QObject *shown = static_cast<QQuickWindow &>(window).contentItem();
    QList<CounterController *> counters;
    findIn(shown, counters);
    for (const CounterController *counter : counters)
        if (const auto risk = counter->changesAtRisk())
            questions.emplace_back(inSight(counter), Confirmation{.title = risk->title, .message = risk->message, .confirmLabel = risk->confirm, .cancel = risk->cancel});
    QList<RecordForm *> forms;
    findIn(shown, forms);
    // One question covers all forms, so the first unsaved one is enough. Counters are asked about
    // one by one, as each has its own words.
    if (const auto form = std::ranges::find_if(forms, &RecordForm::isUnsaved); form != forms.end())
        questions.emplace_back(inSight(*form), Confirmation{.title = "Close without saving?", .message = "What you typed into a form is not saved yet.",
                                                            .confirmLabel = "Close", .cancel = "Keep editing", .danger = true});
    if (!questions.isEmpty())
        window.setVisible(true);             // it may have been closed to the tray
    // The page is held by a guarded pointer, as an earlier question may have outlasted it.
    for (const auto &[page, question] : questions)
        if (!co_await askToConfirm(page, question))
            co_return false;
    co_return true;
}
