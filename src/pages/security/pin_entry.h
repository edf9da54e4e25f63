#pragma once
// Digits of a PIN as they are typed, on the lock and in questions: what is shown of them, and whether they open.
#include "core/widgets/page_controller.h"
#include "features/security/pin_store.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

class SecurityRepository;

class PinEntry : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int typed READ typed NOTIFY changed FINAL)
    Q_PROPERTY(int dots READ dots NOTIFY changed FINAL)
    Q_PROPERTY(QString message READ message NOTIFY changed FINAL)    // what is wrong, or how long to wait
    Q_PROPERTY(bool wrong READ isWrong NOTIFY changed FINAL)
    Q_PROPERTY(bool waiting READ isWaiting NOTIFY changed FINAL)
    Q_PROPERTY(int misses MEMBER m_misses NOTIFY changed FINAL)      // while this is open
public:
    using PageController::PageController;
    ~PinEntry() override;
    int typed() const { return int(m_digits.size()); }
    int dots() const;
    QString message() const;
    bool isWrong() const { return !m_error.isEmpty(); }
    bool isWaiting() const { return m_waitEnds > 0; }

    Q_INVOKABLE void type(const QString &digit);
    Q_INVOKABLE void backspace();
    Q_INVOKABLE void clear();
    Q_INVOKABLE void submit();

signals:
    void changed();
    void opened();                           // the PIN is right
    void missed();                           // shake

protected:
    void start() override;

private:
    static Task<> load(QPointer<PinEntry> self);
    static Task<> tryQuietly(QPointer<PinEntry> self, QString digits);
    static Task<> verify(QPointer<PinEntry> self, QString digits);
    static Task<> countMiss(QPointer<PinEntry> self);
    void giveUpMiss();
    void showWrong(const PinCheck &check, bool keepsDigits);
    void wait(qint64 milliseconds);
    void open();

    std::shared_ptr<SecurityRepository> m_security;
    QString m_digits, m_error;
    std::optional<int> m_length;             // of the PIN, where it is known
    QString m_quietMiss;                     // a wrong one that may be the beginning of a longer one
    qint64 m_waitEnds = 0;                   // by the clock that nobody can set
    QTimer m_second;
    int m_misses = 0;
    bool m_busy = false, m_isOpen = false;
};
