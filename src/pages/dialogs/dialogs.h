#pragma once
// What the controllers of desktop pages say and ask: notices, questions and busy runs. `page` is any object of the page,
// such as its controller. Its questions are answered with no when it goes away.
//
//     if (!co_await askToConfirm(page, {.title = "Delete this dish?", .confirmLabel = "Delete", .danger = true}))
//         co_return;
#include "core/async/async.h"
#include <QPointer>

enum class ToastKind { Info, Success, Warning, Error };

bool isInFront(const QObject *page);     // no dialog and no other page is over it

void showToast(const QObject *page, const QString &message, ToastKind kind = ToastKind::Info, const QString &title = {});
void tellNoPermission(const QObject *page, const QString &action);   // such as "change these settings"
QObject *showUndo(const QObject *page, const QString &message, std::function<void()> undo);     // gives the notice that offers it
void endUndo(const QObject *page);           // what it would change is being dealt with

struct Confirmation {
    QString title, message = {}, confirmLabel, cancel = QStringLiteral("Cancel");
    bool danger = false;                 // Enter never says yes to it …
    bool undoable = false;               // … unless that can be undone
    bool interrupts = false;             // what somebody was doing: it is seen before it takes an answer, as one of danger is
};
Task<bool> askToConfirm(const QObject *page, Confirmation question);

struct TextPrompt {
    QString title, label, confirm = QStringLiteral("Save"), initial = {}, placeholder = {}, message = {};
    QString currency = {};               // of an amount; else it is any text
    int maxLines = 1;
    std::function<QString(const QString &)> validate = {};   // gives what is wrong with the trimmed text, or nothing
};
Task<std::optional<QString>> askForText(const QObject *page, TextPrompt question);

struct PickChoice {
    QString text, trailing = {};
    bool chosen = false;                 // the one that holds now
};
// The place in the list of what was picked.
Task<std::optional<int>> askToPick(const QObject *page, QString title, QList<PickChoice> items);

// Any number of a list; Enter means done. Gives their places in it, or nothing when the person thinks better of it.
struct TickChoice {
    QString text, trailing = {};
    bool ticked = false;
};
Task<std::optional<QList<int>>> askToTick(const QObject *page, QString title, QList<TickChoice> items, QString confirm = QStringLiteral("Done"));

// The path of a file of this computer; `patterns` such as "*.xlsx" say which ones can be chosen.
Task<std::optional<QString>> askForFile(const QObject *page, QString title, QStringList patterns);
Task<QStringList> askForFiles(const QObject *page, QString title, QStringList patterns);        // any number of them

// Puts a report or the like among the person's downloads, where they see it at once. `lacks`: sentences on what isn't in it.
void shareFile(const QObject *page, const QByteArray &bytes, const QString &name, const QStringList &lacks = {});

// Keeps the page busy while the task runs. What goes wrong is shown; the result is then empty.
template <class T>
Task<std::optional<T>> runBusy(const QObject *page, QString label, Task<T> task);
Task<bool> runBusy(const QObject *page, QString label, Task<> task);   // whether it went well

// The same, but what goes wrong is for the caller.
template <class T>
Task<T> whileBusy(const QObject *page, QString label, Task<T> task);

// For runBusy() and whileBusy().
class BusyPage {
public:
    BusyPage(const QObject *page, const QString &label);
    ~BusyPage();   // closes its own dialog and no other
    void show(std::exception_ptr failure);

private:
    QPointer<const QObject> m_page;
    QPointer<QObject> m_dialog;
};

template <class T>
Task<std::optional<T>> runBusy(const QObject *page, QString label, Task<T> task)
{
    BusyPage busy(page, label);
    try {
        co_return co_await task;
    } catch (...) {
        busy.show(std::current_exception());
    }
    co_return std::nullopt;
}

template <class T>
Task<T> whileBusy(const QObject *page, QString label, Task<T> task)
{
    const BusyPage busy(page, label);
    co_return co_await task;
}
