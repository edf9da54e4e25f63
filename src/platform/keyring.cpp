/*
 * Keeps entries in the desktop's keyring through QtKeychain, or picks a store in memory when the
 * bus offers no keyring. read, write and remove make a job and hand it to run, which waits for it
 * and sorts the result: done, no such entry, or refused, which throws. m_refused carries a refusal
 * over to the next call.
 */
#include "platform/keyring.h"
#include "core/errors/errors.h"
#include <QCoreApplication>
#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <qt6keychain/keychain.h>

namespace {

constexpr const char *folder = "Tillora";

// Runs a job of the keyring and resumes from the event loop when it is done.
class Finished {
public:
    // The job is a local variable of the coroutine that waits for it, so it mustn't delete itself
    // as well.
    explicit Finished(QKeychain::Job &job) : m_job(job) { job.setAutoDelete(false); }
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> waiting)
    {
        // Queued, so that the job has left its own signal before the coroutine goes on and
        // destroys it.
        QObject::connect(&m_job, &QKeychain::Job::finished, qApp, [waiting] { waiting.resume(); }, Qt::QueuedConnection);
        m_job.start();
    }
    void await_resume() const noexcept {}

private:
    QKeychain::Job &m_job;
};

// Nothing when nobody can tell: not every keyring says it.
std::optional<bool> isLocked()
{
    auto question = QDBusMessage::createMethodCall("org.freedesktop.secrets", "/org/freedesktop/secrets/aliases/default",
                                                   "org.freedesktop.DBus.Properties", "Get");
    question << "org.freedesktop.Secret.Collection" << "Locked";
    const QDBusMessage answer = QDBusConnection::sessionBus().call(question, QDBus::Block, 1000);
    if (answer.type() != QDBusMessage::ReplyMessage)
        return std::nullopt;
    return answer.arguments().value(0).value<QDBusVariant>().variant().toBool();
}

}

std::shared_ptr<SecureStore> SecureStore::build(Providers &)
{
    if (Keyring::isThere())
        return std::make_shared<Keyring>();
    qWarning("There is no keyring: the session ends with the program.");
    return std::make_shared<MemorySecureStore>();
}

bool Keyring::isThere()
{
    const QDBusConnection session = QDBusConnection::sessionBus();
    if (!session.isConnected())
        return false;
    // A keyring that isn't running yet counts too if the bus can start it.
    const QStringList running = session.interface()->registeredServiceNames();
    const QStringList startable = session.interface()->activatableServiceNames();
    const auto isOffered = [&](const char *service) { return running.contains(service) || startable.contains(service); };
    return isOffered("org.freedesktop.secrets") || isOffered("org.kde.kwalletd5") || isOffered("org.kde.kwalletd6");
}

Task<std::optional<QString>> Keyring::read(QString key)
{
    QKeychain::ReadPasswordJob job(folder);
    const bool found = co_await run(job, key);
    // An entry with empty text is still an entry and differs from nullopt.
    co_return found ? std::optional(job.textData()) : std::nullopt;
}

Task<> Keyring::write(QString key, QString value)
{
    QKeychain::WritePasswordJob job(folder);
    job.setTextData(value);
    co_await run(job, key);
}

Task<> Keyring::remove(QString key)
{
    const std::optional<QString> entry = co_await read(key);   // a locked keyring would report success and keep it
    QKeychain::DeletePasswordJob job(folder);
    if (entry)
        co_await run(job, key);
}

// Takes references, so job and key must outlive the wait; the three callers keep both in their own
// coroutine and await this at once.
Task<bool> Keyring::run(QKeychain::Job &job, const QString &key)
{
    const StorageException closed("This PC can't remember your sign-in: its store of passwords is locked. Unlock it and try again.");
    // After a refusal only a clear "not locked" lets a job start; nullopt doesn't.
    if (m_refused && isLocked() != false)   // whoever dismissed the question for its password isn't asked again and again
        throw closed;
    job.setKey(key);
    auto finished = Finished(job);
    co_await finished;
    // EntryNotFound returns false when isLocked says false or nothing; when it says true, it is a
    // refusal and throws.
    const bool missing = job.error() == QKeychain::EntryNotFound && isLocked() != true;   // a locked one says so of all
    m_refused = job.error() != QKeychain::NoError && !missing;
    if (m_refused)
        throw closed;
    co_return !missing;
}
