#pragma once
// The outermost pages of the program: splash, signing in, setting up, and the shell in which everything else opens.
#include "features/auth/session_controller.h"
#include <QPointer>
#include <QQmlEngine>
#include <QUrl>
#include <QVariant>

class Navigation : public QObject, public std::enable_shared_from_this<Navigation> {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    Q_PROPERTY(QObject *host MEMBER m_host NOTIFY hostChanged FINAL)   // the window's page stack: notices show over it
public:
    static std::shared_ptr<Navigation> build(Providers &providers);
    static Navigation *create(QQmlEngine *engine, QJSEngine *);

    // Pages by the name of their type.
    Q_INVOKABLE QUrl fileOf(const QString &page) const;
    Q_INVOKABLE void push(const QString &page, const QVariantMap &properties = {});
    Q_INVOKABLE void goFresh(const QString &page);   // nothing stays below it
    Q_INVOKABLE void pop();
    QObject *host() const { return m_host; }
    void goHome();                                   // where the session belongs: sign-in, setting up or the shell

signals:
    void hostChanged();
    void pushed(const QUrl &page, const QVariantMap &properties);
    void wentFresh(const QUrl &page);
    void popped();

private:
    explicit Navigation(Providers &providers) : m_providers(providers) {}
    void follow(const std::optional<SessionState> &now);

    Providers &m_providers;
    QPointer<QObject> m_host;
    bool m_wasSignedIn = false;
    std::pair<QString, QString> m_workedAt;              // the restaurant's id and name
};

QString screenAfter(const SessionState &state);

// Asks with what would be lost, then signs out.
enum class SignOutWhy { Wanted, ForgottenPin };
Task<> askAndSignOut(const QObject *page, Providers &providers, SignOutWhy why = SignOutWhy::Wanted);
