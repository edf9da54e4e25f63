#pragma once
// Everything one running till owns: each service is built on first use and found by its type. Nothing is
// process-wide, so two tills and the cloud can live in one process.
#include "core/db/live.h"
#include <QObject>
#include <memory>
#include <typeindex>
#include <vector>

// What belongs to one signed-in session asks it after each wait and before each transaction. Signing out marks it over
// before anything is wiped.
class SessionMark {
public:
    void check() const
    {
        if (m_over)
            throw SessionOver();
    }
    bool isOver() const { return m_over; }
    void end() { m_over = true; }

private:
    bool m_over = false;
};

// A service says how it is built:        static std::shared_ptr<T> build(Providers &providers);
// (one without that, such as the clock, is built from nothing, or main() has to give it: the database)
// and, if it lives only for a session:   static constexpr bool endsWithSession = true;
// A close() of its own is called when it is let go, the youngest first.
class Providers : public QObject {
    Q_OBJECT
public:
    Providers();
    ~Providers() override;

    template <class T>
    std::shared_ptr<T> get();

    // Takes this one in place of what T::build gives; before its first use. main() and tests do.
    template <class T>
    void use(std::shared_ptr<T> service) { keep<T>({}, std::move(service)); }

    // A live value per restaurant: made once, shared by all who ask, let go with the session.
    template <class T, class Make>
    std::shared_ptr<Live<T>> live(const QString &name, Make make);
    // For long lists: let go as soon as nobody uses it.
    template <class T, class Make>
    std::shared_ptr<Live<T>> liveWhileUsed(const QString &name, Make make);

    std::shared_ptr<SessionMark> session() const { return m_session; }
    void endSession();   // marks it over and lets go of all that belongs to it

private:
    struct Entry {
        std::type_index type;
        QString name;
        std::shared_ptr<void> service;
        bool endsWithSession;
        std::function<void()> close;
    };
    template <class T>
    std::shared_ptr<T> find(const QString &name) const
    {
        return std::static_pointer_cast<T>(found(typeid(T), name));
    }
    template <class T>
    std::shared_ptr<T> make();
    template <class T>
    void keep(const QString &name, std::shared_ptr<T> service);
    std::shared_ptr<void> found(std::type_index type, const QString &name) const;
    void letGo(const std::function<bool(const Entry &)> &which);

    std::vector<Entry> m_entries;   // in the order in which they were built
    std::shared_ptr<SessionMark> m_session;
};

template <class T>
std::shared_ptr<T> Providers::get()
{
    if (auto existing = find<T>({}))
        return existing;
    const std::shared_ptr<T> made = make<T>();   // builds what it needs first, so that is let go after it
    keep<T>({}, made);
    return made;
}

template <class T>
std::shared_ptr<T> Providers::make()
{
    if constexpr (requires { T::build(*this); })
        return T::build(*this);
    else if constexpr (std::is_default_constructible_v<T>)
        return std::make_shared<T>();
    else
        throw std::logic_error(std::string("main() has to give this service: ") + typeid(T).name());
}

template <class T, class Make>
std::shared_ptr<Live<T>> Providers::live(const QString &name, Make make)
{
    if (auto existing = find<Live<T>>(name))
        return existing;
    const std::shared_ptr<Live<T>> made = make();
    keep<Live<T>>(name, made);
    return made;
}

template <class T, class Make>
std::shared_ptr<Live<T>> Providers::liveWhileUsed(const QString &name, Make make)
{
    using Used = std::weak_ptr<Live<T>>;
    if (!find<Used>(name))
        keep<Used>(name, std::make_shared<Used>());
    const auto used = find<Used>(name);
    std::shared_ptr<Live<T>> live = used->lock();
    if (!live)
        *used = live = make();
    return live;
}

template <class T>
void Providers::keep(const QString &name, std::shared_ptr<T> service)
{
    bool endsWithSession = !name.isEmpty();
    if constexpr (requires { T::endsWithSession; })
        endsWithSession = T::endsWithSession;
    std::function<void()> close = [] {};
    if constexpr (requires { service->close(); })
        close = [service] { service->close(); };
    m_entries.push_back({typeid(T), name, std::move(service), endsWithSession, std::move(close)});
}
