#pragma once
// What the controllers of desktop pages say and ask: notices, questions and busy runs. `page` is any object of the page,
// such as its controller. Its questions are answered with no when it goes away.
//
//     if (!co_await winConfirm(page, {.title = "Delete this dish?", .confirmLabel = "Delete", .danger = true}))
//         co_return;
#include "core/async/async.h"
#include <QPointer>

enum class WinToastKind { Info, Success, Warning, Error };

void winToast(const QObject *page, const QString &message, WinToastKind kind = WinToastKind::Info, const QString &title = {});
void tellNoPermission(const QObject *page, const QString &action);   // such as "change these settings"
void showWinUndo(const QObject *page, const QString &message, std::function<void()> undo);

struct WinConfirm {
    QString title, message = {}, confirmLabel, cancel = QStringLiteral("Cancel");
    bool danger = false;
};
Task<bool> winConfirm(const QObject *page, WinConfirm question);

struct WinPrompt {
    QString title, label, confirm = QStringLiteral("Save"), initial = {}, placeholder = {};
    int maxLines = 1;
    std::function<QString(const QString &)> validate = {};   // gives what is wrong with the trimmed text, or nothing
};
Task<std::optional<QString>> winPrompt(const QObject *page, WinPrompt question);

struct WinChoice {
    QString text, trailing = {};
};
// The place in the list of what was picked.
Task<std::optional<int>> winPickFromList(const QObject *page, QString title, QList<WinChoice> items);

// The path of a file of this computer; `patterns` such as "*.xlsx" say which ones can be chosen.
Task<std::optional<QString>> winPickFile(const QObject *page, QString title, QStringList patterns);

// Puts a report or the like among the person's downloads, where they see it at once.
void shareFile(const QObject *page, const QByteArray &bytes, const QString &name);

// Keeps the page busy while the task runs. What goes wrong is shown; the result is then empty.
template <class T>
Task<std::optional<T>> winRun(const QObject *page, QString label, Task<T> task);
Task<bool> winRun(const QObject *page, QString label, Task<> task);   // whether it went well

// The same, but what goes wrong is for the caller.
template <class T>
Task<T> winBusy(const QObject *page, QString label, Task<T> task);

// For winRun() and winBusy().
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
Task<std::optional<T>> winRun(const QObject *page, QString label, Task<T> task)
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
Task<T> winBusy(const QObject *page, QString label, Task<T> task)
{
    const BusyPage busy(page, label);
    co_return co_await task;
}
