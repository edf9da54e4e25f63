#pragma once
// What every page's controller has: the services of its till, and work whose failures reach the person.
#include "core/async/async.h"
#include "core/providers.h"
#include <QPointer>
#include <QQmlParserStatus>
#include <QScopeGuard>

class QQmlEngine;
class QQuickItem;

// QML reaches a till's services through its engine, so that two tills can share a process.
void serveScreens(QQmlEngine &engine, Providers &providers);
Providers &providersOf(const QObject *screenObject);
Providers &providersOf(const QQmlEngine &engine);

QQuickItem *itemOf(const QObject *screenObject);                   // the part of a window that it belongs to; nothing outside one

// How the user interface in use tells the person that something went wrong on a page.
using ShowFailure = std::function<void(const QObject *page, const QString &message)>;
void showFailures(QQmlEngine &engine, ShowFailure show);

class PageController : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
public:
    using QObject::QObject;
    void classBegin() final { m_providers = &providersOf(this); }   // in a constructor the till isn't known yet
    void componentComplete() final;                                // the page has set its properties
    virtual QString unsavedWork() const { return {}; }             // a sentence on what is lost when the page goes now; else empty

protected:
    virtual void start() = 0;
    // Asks for what others may have changed: after start(), and whenever the page comes into view again, for pages are kept.
    // What is shown stays until the answer is there.
    virtual void fetch() {}
    // A page that another one hides needn't follow each bill: fetch() comes once somebody looks.
    bool isHidden() const;
    Providers &providers() const { return *m_providers; }
    // Starts what a click asked for. A failure is shown as long as the page is there.
    void launch(Task<> work);
    // Sets a flag of the page until what this gives goes away:  const auto busy = during(self, &MenuController::m_saving);
    template <class Page>
    static auto during(QPointer<Page> page, bool Page::*flag)
    {
        const auto turn = [page, flag](bool on) {
            if (!page)
                return;
            page->*flag = on;
            emit page->changed();
        };
        turn(true);
        return qScopeGuard([turn] { turn(false); });
    }

private:
    void followView();

    Providers *m_providers = nullptr;
    QPointer<QQuickItem> m_page;                                   // once it has shown for the first time
};
