#pragma once
// Links from outside that were opened with this program. One that signs this computer in waits here until a page
// takes it.
#include <QObject>
#include <QStringList>
#include <optional>

class AppLinks : public QObject {
    Q_OBJECT
public:

    // What the program was started with. The last sign-in link counts. Beside "--agreed" it comes from whoever started the
    // program: a web page can only pass a link.
    void init(const QStringList &arguments);
    void open(const QString &link);            // while it runs

    const QString &initial() const { return m_initial; }                // the other link that it was started with, if any
    const std::optional<QString> &signIn() const { return m_signIn; }   // the secret of the link that waits
    bool isAgreed() const { return m_isAgreed; }                        // nobody needs to be asked about it
    std::optional<QString> take();

signals:
    void signInChanged();
    void opened(const QString &link);          // one that is no sign-in link

private:
    void setSignIn(std::optional<QString> secret, bool agreed = false);

    QString m_initial;
    std::optional<QString> m_signIn;
    bool m_isAgreed = false;
};
