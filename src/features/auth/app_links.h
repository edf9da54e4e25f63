#pragma once
// Links from outside that were opened with this program. One that signs this computer in waits here until a page
// takes it.
#include <QObject>
#include <QStringList>
#include <optional>

class AppLinks : public QObject {
    Q_OBJECT
public:

    void init(const QStringList &arguments);   // those that the program was started with; the last sign-in link counts
    void open(const QString &link);            // while it runs

    const std::optional<QString> &signIn() const { return m_signIn; }   // the secret of the link that waits
    std::optional<QString> take();

signals:
    void signInChanged();
    void opened(const QString &link);          // one that is no sign-in link

private:
    void setSignIn(std::optional<QString> secret);

    std::optional<QString> m_signIn;
};
