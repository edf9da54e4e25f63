/*
 * Opens the toasts, questions and busy dialogs of a page as QML popups and brings their answers
 * back to coroutines. A question function gives ask() a lambda that gathers the properties and
 * calls open(), which ties the Question to an answered signal; the coroutine then turns the
 * QVariant it gets into a typed answer. An invalid QVariant means that nobody answered. Passing
 * notices and offers go through openToast(), and the window's dynamic properties "toast",
 * "toastAt" and "warning" remember what shows, so the pages of one window share that state.
 */
#include "pages/dialogs/dialogs.h"
#include "core/async/question.h"
#include "core/downloads.h"
#include "platform/file_chooser.h"
#include "platform/opening.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/dialogs/folder.h"
#include "pages/dialogs/notices.h"
#include "pages/shell/user_interface.h"
#include "pages/widgets/tint.h"
#include <QDateTime>
#include <QDir>
#include <QGuiApplication>
#include <QJSValue>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

// Lets QML call a C++ validator: askForText() hands the dialog errorIn as a JavaScript function.
class Check : public QObject {
    Q_OBJECT
public:
    Check(std::function<QString(const QString &)> check, QObject *parent) : QObject(parent), m_check(std::move(check)) {}
    Q_INVOKABLE QString errorIn(const QString &text) const { return m_check(text); }

private:
    std::function<QString(const QString &)> m_check;
};

// Climbs from the page's item to the nearest ancestor named "toastArea", and falls back on the
// window's content item. Null when the page has no item, which callers have to check.
QQuickItem *toastAreaOf(const QObject *page)
{
    QQuickItem *item = itemOf(page);
    for (QQuickItem *area = item; area; area = area->parentItem())
        if (area->objectName() == "toastArea")
            return area;
    return item ? item->window()->contentItem() : nullptr;
}

// Opens the drawing that the user interface in use has of a question. It is let go when it has closed, or with its owner; its question, which
// is then answered with nothing if it still waits, goes with it. The answer is that of the form, if there is one.
QObject *open(QQuickItem *owner, const QString &name, QVariantMap properties, std::unique_ptr<Question> question = {}, DialogForm *form = nullptr)
{
    // Without an owner the question dies with this parameter, so that whoever waits for it goes on
    // with an empty answer.
    if (!owner)
        return nullptr;
    properties.insert("parent", QVariant::fromValue(owner));
    // The lock can be any ancestor, not just the direct parent, so the whole chain is searched.
    for (const QQuickItem *item = owner; item; item = item->parentItem())
        if (item->objectName() == "lock")
            properties.insert("z", 2000);        // what the lock itself asks stands over it
    const auto screens = providersOf(owner).get<UserInterface>();
    if (const QString message = properties.value("message").toString(); !message.isEmpty())
        properties.insert("message", screens->wayIn(message));
    QQmlComponent component(qmlEngine(owner), screens->screen(name));
    QObject *popup = component.createWithInitialProperties(properties, qmlContext(owner));
    // A drawing that is absent or doesn't compile ends the program here, with the QML error as its
    // message.
    if (!popup)
        qFatal("%s", qPrintable(component.errorString()));
    // The "parent" property above only places the popup on screen; this QObject parent is what
    // deletes it along with its owner.
    popup->setParent(owner);
    if (question) {
        // A form gives the answer itself; without one the popup has to have an answered(QVariant)
        // signal of its own. The connections go by name because the popup's type is known only at
        // run time.
        QObject *answering = form ? form : popup;
        QObject::connect(answering, SIGNAL(answered(QVariant)), question.get(), SLOT(answer(QVariant)));
        // From here on the popup owns the question, so the unique_ptr has to let go or it would be
        // deleted twice.
        question.release()->setParent(popup);
    }
    QObject::connect(popup, SIGNAL(closed()), popup, SLOT(deleteLater()));
    QMetaObject::invokeMethod(popup, "open");
    return popup;
}

// A notice that comes and goes is clear of a warning that stays.
void keepApart(const QQuickWindow *window)
{
    // The window holds QPointers, which turn null by themselves when a toast is deleted, so nobody
    // has to clear these properties.
    const auto toast = window->property("toast").value<QPointer<QObject>>(), warning = window->property("warning").value<QPointer<QObject>>();
    if (toast)
        toast->setProperty("warning", QVariant::fromValue(warning.get()));
}

// One at a time, but for an offer of a page while something else fails. An error that comes at once after good news keeps that as its
// title: the bill is saved, though its paper isn't printed.
void openToast(const QObject *page, QVariantMap properties, std::unique_ptr<Question> question = {})
{
    QQuickItem *area = toastAreaOf(page);
    if (!area)
        return;
    QQuickWindow *window = area->window();
    const qint64 now = QDateTime::currentMSecsSinceEpoch();
    const auto last = window->property("toast").value<QPointer<QObject>>();
    // The old toast goes if it is in the same area or offers no action. An "Undo" in another area
    // therefore stays on screen, though "toast" then points to the new one.
    if (last && (last->parent() == area || last->property("action").toString().isEmpty())) {
        // Good news at 5000 ms and an untitled error at 5400 ms are 400 ms apart, so the error
        // takes the old message as its title. At 6000 ms the difference is 1000, and it no longer
        // does.
        const bool isUnread = now - window->property("toastAt").toLongLong() < 1000;
        const auto isError = [](const QVariant &tone) { return tone.toInt() == Tint::Danger; };
        if (isUnread && !isError(last->property("tone")) && isError(properties.value("tone")) && properties.value("title").toString().isEmpty())
            properties.insert("title", last->property("message"));
        // Takes the question of an old offer with it, which ends that offer without its action.
        last->deleteLater();
    }
    properties.insert("objectName", "toast");
    window->setProperty("toast", QVariant::fromValue(QPointer<QObject>(open(area, "Toast", std::move(properties), std::move(question)))));
    window->setProperty("toastAt", now);
    keepApart(window);
}

Task<> offer(const QObject *page, QString message, QString action, std::function<void()> act)
{
    // Captures by reference are fine here since message and action are parameters by value, which
    // live in the coroutine's frame while it waits.
    const auto show = [&](std::unique_ptr<Question> question) {
        openToast(page, {{"message", message}, {"action", action}}, std::move(question));
    };
    // A toast that is closed, replaced or ended by endUndo() leaves an invalid answer, which
    // toBool() reads as false, so act isn't called.
    if ((co_await ask(show)).toBool())
        act();
}

}

bool isInFront(const QObject *page)
{
    const QQuickItem *item = itemOf(page);
    const QQuickItem *focused = item ? item->window()->activeFocusItem() : nullptr;
    // No focus at all counts as in front. Focus outside the page's item tree, as in a popup, means
    // that something else is over it.
    return item && item->isVisible() && (!focused || focused == item || item->isAncestorOf(focused));
}

void showToast(const QObject *page, const QString &message, ToastKind kind, const QString &title)
{
    // Indexed by ToastKind, so the order has to follow that enum: Error is 3 and gives
    // Tint::Danger.
    static constexpr Tint::Kind tones[] = {Tint::Info, Tint::Success, Tint::Warning, Tint::Danger};
    openToast(page, {{"message", message}, {"title", title}, {"tone", tones[int(kind)]}});
}

void tellNoPermission(const QObject *page, const QString &action)
{
    showToast(page, "You do not have permission to " + action + ". Ask the owner.");
}

static const QString undoLabel = QStringLiteral("Undo");

static QPointer<QObject> shownToast(const QObject *page)
{
    const QQuickItem *area = toastAreaOf(page);
    return area ? area->window()->property("toast").value<QPointer<QObject>>() : nullptr;
}

// Tells an undo from other offers by its label alone. As the toast is looked up by window, it may
// have been offered by another page there.
static QObject *shownUndo(const QObject *page)
{
    const auto toast = shownToast(page);
    return toast && toast->property("action") == undoLabel ? toast.get() : nullptr;
}

// What it waits for may give way to another notice, which is then waited for.
void showToastLater(const QObject *page, const QString &message, ToastKind kind)
{
    if (const auto shown = shownToast(page))
        QObject::connect(shown, &QObject::destroyed, page, [=] { showToastLater(page, message, kind); }, Qt::QueuedConnection);
    else
        showToast(page, message, kind);
}

void showWarning(const QObject *page, const QString &about, const QString &message)
{
    QQuickItem *area = toastAreaOf(page);
    if (!area)
        return;
    QObject *shown = area->window()->property("warning").value<QPointer<QObject>>();
    // The toast itself carries its messages by subject, so a new message on one subject replaces
    // the old one and leaves the others alone.
    QVariantMap all = shown ? shown->property("all").toMap() : QVariantMap();        // what somebody has closed they have read
    if (message.isEmpty())
        all.remove(about);
    else
        all[about] = message;
    if (all.isEmpty()) {
        // Deleting null does nothing, so a subject that never had a warning can be withdrawn as
        // well.
        delete shown;
        return;
    }
    constexpr qsizetype most = 10;           // more would cover the page, and what closes them
    QStringList lines = QVariant(all.values()).toStringList();
    // With 13 warnings this leaves ten lines and "… and 3 more". The map sorts by subject, so
    // which ten remain doesn't depend on when they came.
    if (lines.size() > most)
        lines = lines.first(most) << QStringLiteral("… and %1 more").arg(lines.size() - most);
    // A toast that already shows gets its text through setProperty() below, past the conversion in
    // open(), so it is done here too.
    const QString text = providersOf(area).get<UserInterface>()->wayIn(lines.join('\n'));
    if (!shown)
        shown = open(area, "Toast", {{"message", text}, {"tone", Tint::Danger}, {"lasts", true}});
    shown->setProperty("message", text);
    shown->setProperty("all", all);
    area->window()->setProperty("warning", QVariant::fromValue(QPointer<QObject>(shown)));
    keepApart(area->window());
}

QObject *showUndo(const QObject *page, const QString &message, std::function<void()> undo)
{
    showOffer(page, message, undoLabel, std::move(undo));
    // Looks for the toast right after launching the offer, and so counts on its having been opened
    // by then. Null when there was no area to show it in.
    return shownUndo(page);
}

void endUndo(const QObject *page)
{
    if (QObject *toast = shownUndo(page))
        toast->deleteLater();
}

void showOffer(const QObject *page, const QString &message, const QString &action, std::function<void()> act)
{
    launch("offer", offer(page, message, action, std::move(act)));
}

Task<bool> askToConfirm(const QObject *page, Confirmation question)
{
    const auto show = [&](std::unique_ptr<Question> asked) {
        // With danger set and undoable not, enterConfirms is false and interrupts is true; with
        // both set, Enter confirms again but the question still interrupts.
        open(itemOf(page), "ConfirmDialog",
             {{"title", question.title}, {"message", question.message}, {"confirmLabel", question.confirmLabel},
              {"cancelLabel", question.cancel}, {"danger", question.danger}, {"enterConfirms", !question.danger || question.undoable}, {"interrupts", question.interrupts || question.danger}},
             std::move(asked));
    };
    // Closed without an answer, the QVariant is invalid and toBool() gives false, so that counts
    // as no.
    co_return (co_await ask(show)).toBool();
}

Task<std::optional<QString>> askForText(const QObject *page, TextPrompt question)
{
    const auto show = [&](std::unique_ptr<Question> asked) {
        QVariantMap properties{{"title", question.title}, {"label", question.label}, {"confirmLabel", question.confirm},
                               {"initial", question.initial}, {"placeholderText", question.placeholder}, {"maxLines", question.maxLines},
                               {"message", question.message}, {"currency", question.currency}};
        QQuickItem *item = itemOf(page);
        if (item && question.validate) {
            // The question is the parent, which open() gives to the popup, so the validator lives
            // as long as the dialog that calls it.
            auto *check = new Check(question.validate, asked.get());
            properties.insert("check", QVariant::fromValue(qmlEngine(item)->newQObject(check).property("errorIn")));
        }
        open(item, "PromptDialog", properties, std::move(asked));
    };
    const QVariant answer = co_await ask(show);
    // An empty text that was confirmed is still an answer; only an invalid QVariant means
    // cancelled.
    co_return answer.isValid() ? std::optional(answer.toString()) : std::nullopt;
}

Task<std::optional<int>> askToPick(const QObject *page, QString title, QList<PickChoice> items)
{
    const auto show = [&](std::unique_ptr<Question> asked) {
        QVariantList rows;
        // Rows keep the order of items, because the answer is a place in that list.
        for (const PickChoice &item : items)
            rows.append(QVariantMap{{"text", item.text}, {"trailing", item.trailing}, {"chosen", item.chosen}});
        open(itemOf(page), "PickDialog", {{"title", title}, {"items", rows}}, std::move(asked));
    };
    const QVariant answer = co_await ask(show);
    co_return answer.isValid() ? std::optional(answer.toInt()) : std::nullopt;
}

// As the desktop's own dialogs know it, so that they stay in front of it.
static QString nameOf(const QQuickWindow &window)
{
    // The number is hexadecimal without a prefix: window 41943047 becomes "x11:2800007". On other
    // platforms the name is empty.
    return QGuiApplication::platformName() == "xcb" ? "x11:" + QString::number(window.winId(), 16) : QString();
}

static void openOurFileDialog(QQuickItem *owner, const QString &title, const QStringList &patterns, bool several, std::unique_ptr<Question> question)
{
    // Belongs to the question, which open() hands to the popup, so the folder stays alive while
    // the dialog shows it.
    auto *folder = new Folder(QDir::homePath(), patterns, question.get());
    open(owner, "FileDialog", {{"title", title}, {"several", several}, {"folder", QVariant::fromValue(folder)}}, std::move(question));
}

// In the desktop's dialog, where there is one. The page waits meanwhile, and can be gone on with.
static void openFileDialog(QQuickItem *owner, const QString &title, const QStringList &patterns, bool several, std::unique_ptr<Question> asked)
{
    auto *request = new FileRequest(*providersOf(owner).get<FileChooser>(), nameOf(*owner->window()), title, patterns, several, owner);
    Question *question = asked.release();
    // Both handlers below need the question, so it is a raw pointer that the request owns for now;
    // if the request goes, the question goes too.
    question->setParent(request);
    QObject::connect(request, &FileRequest::missing, owner, [=] {
        // Taken from the request first, since deleting the request would otherwise delete the
        // question that our own dialog is about to use.
        question->setParent(nullptr);
        openOurFileDialog(owner, title, patterns, several, std::unique_ptr<Question>(question));
        request->deleteLater();
    });
    QObject::connect(request, &FileRequest::opened, owner, [=] {
        const QVariantMap texts{{"title", title}, {"message", "Choose it in the window that has opened."}, {"confirmLabel", ""}, {"cancelLabel", "Cancel"}};
        // Opened without a question, as the answer comes from the request. Its empty confirm label
        // leaves "Cancel" as the only labelled choice.
        QObject *waiting = open(owner, "ConfirmDialog", texts);
        // Closing the waiting dialog now deletes the request and the question with it, which is
        // how cancelling there reaches the caller.
        request->setParent(waiting);
        QObject::connect(request, &FileRequest::answered, waiting, [=](const QStringList &files) {
            // Answers before closing, because the question goes with the dialog. An empty list
            // becomes an invalid QVariant, the same as cancelled.
            question->answer(files.isEmpty() ? QVariant() : QVariant(files));
            QMetaObject::invokeMethod(waiting, "close");
        });
    });
}

Task<std::optional<QList<int>>> askToTick(const QObject *page, QString title, QList<TickChoice> items, QString confirm)
{
    const auto show = [&](std::unique_ptr<Question> asked) {
        QVariantList rows;
        for (const TickChoice &item : items)
            rows.append(QVariantMap{{"text", item.text}, {"trailing", item.trailing}, {"ticked", item.ticked}});
        open(itemOf(page), "TickDialog", {{"title", title}, {"items", rows}, {"confirmLabel", confirm}}, std::move(asked));
    };
    const QVariant answer = co_await ask(show);
    // Cancelled gives nullopt, while confirming with nothing ticked gives an empty list.
    if (!answer.isValid())
        co_return std::nullopt;
    QList<int> ticked;
    // QML answers with a JavaScript array, which has to be unwrapped before it can be read as a
    // list.
    for (const QVariant &place : answer.value<QJSValue>().toVariant().toList())
        ticked << place.toInt();
    co_return ticked;
}

static Task<QStringList> askForPaths(const QObject *page, QString title, QStringList patterns, bool several)
{
    const auto show = [&](std::unique_ptr<Question> asked) {
        // Without an item the question is dropped unopened, and the caller gets an empty list.
        if (QQuickItem *item = itemOf(page))
            openFileDialog(item, title, patterns, several, std::move(asked));
    };
    const QVariant answer = co_await ask(show);
    // Our own dialog answers with a JavaScript value, the desktop's with a QStringList. A
    // cancelled one is neither and ends up as an empty list.
    co_return answer.canConvert<QJSValue>() ? answer.value<QJSValue>().toVariant().toStringList() : answer.toStringList();
}

Task<std::optional<QString>> askForFile(const QObject *page, QString title, QStringList patterns)
{
    const QStringList paths = co_await askForPaths(page, title, patterns, false);
    co_return paths.isEmpty() ? std::nullopt : std::optional(paths.first());
}

Task<QStringList> askForFiles(const QObject *page, QString title, QStringList patterns)
{
    co_return co_await askForPaths(page, title, patterns, true);
}

void shareFile(const QObject *page, const QByteArray &bytes, const QString &name, const QStringList &lacks)
{
    // Where something is lacking, that is the message and the path moves up to the title. Whatever
    // throws in here, saving included, ends as an error toast.
    try {
        const QString path = saveFile(bytes, name), saved = "Saved to " + path;
        if (lacks.isEmpty())
            showToast(page, saved, ToastKind::Success);
        else
            showToast(page, lacks.join('\n'), ToastKind::Warning, saved);
        showInFolder(path);
    } catch (...) {
        showToast(page, messageOf(std::current_exception()), ToastKind::Error);
    }
}

void DialogForm::refuseDish()
{
    showToast(this, "Finish this, then scan the dish again.", ToastKind::Warning);
}

Task<QVariant> askWithForm(const QObject *page, QString name, DialogForm *form, QVariantMap properties)
{
    const auto show = [&](std::unique_ptr<Question> asked) {
        // Owned by the question from the start, so the form is freed even if there is no item and
        // the dialog never opens.
        form->setParent(asked.get());
        QQuickItem *item = itemOf(page);
        if (!item)
            return;
        // QML does these steps itself for objects that it creates. This form was made with new, so
        // it gets its context first and is then completed by hand, before the dialog reads it.
        QQmlEngine::setContextForObject(form, qmlContext(item));
        form->classBegin();
        form->componentComplete();
        properties.insert("form", QVariant::fromValue<QObject *>(form));
        QObject *dialog = open(item, name, properties, std::move(asked), form);
        // Connected after open() has connected the same signal to the question, so the answer
        // arrives before the dialog closes.
        QObject::connect(form, SIGNAL(answered(QVariant)), dialog, SLOT(close()));
    };
    co_return co_await ask(show);
}

Task<QVariant> askForRecord(const QObject *page, QString name, QVariantMap properties)
{
    const auto show = [&](std::unique_ptr<Question> asked) {
        // No form is passed, so the answer has to come from the dialog's own answered signal.
        if (QObject *dialog = open(itemOf(page), name, properties, std::move(asked)))
            QQmlEngine::setObjectOwnership(dialog, QQmlEngine::JavaScriptOwnership);      // a FormDialog lets itself go
    };
    co_return co_await ask(show);
}

Task<bool> runBusy(const QObject *page, QString label, Task<> task)
{
    // Its destructor closes the dialog however the coroutine ends, and a failure is shown before
    // that.
    BusyPage busy(page, label);
    try {
        co_await task;
        co_return true;
    } catch (...) {
        busy.show(std::current_exception());
    }
    co_return false;
}

BusyPage::BusyPage(const QObject *page, const QString &label)
    : m_page(page), m_dialog(open(itemOf(m_page), "BusyDialog", {{"label", label}}))
{
}

BusyPage::~BusyPage()
{
    // Null when no dialog was opened, or when it has already gone with its owner.
    if (m_dialog)
        QMetaObject::invokeMethod(m_dialog, "close");
}

void BusyPage::show(std::exception_ptr failure)
{
    // Rethrown to sort it by type: the end of a session stays silent, an AppException brings its
    // own message, and anything else gets a general one.
    try {
        std::rethrow_exception(std::move(failure));
    } catch (const SessionOver &) {   // the page is on its way out
    } catch (const AppException &error) {
        showToast(m_page, error.message, ToastKind::Error);
    } catch (...) {
        showToast(m_page, QStringLiteral("Something went wrong. Try again."), ToastKind::Error);
    }
}

#include "dialogs.moc"
