/*
 * Runs a cloud server on its own thread, with an owner, a restaurant and a session in its store.
 * The constructor returns only when the server is open, so its address and tokens can be read from
 * then on. The destructor ends the thread's event loop and waits for the thread.
 */
#pragma once
// The cloud account of a café, on a thread of its own as it is on a machine of its own.
#include "cloud/server.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include <QEventLoop>
#include <QThread>

class CloudAside {
public:
    explicit CloudAside(std::function<void(Tx &)> fill = [](Tx &) {})    // restaurant "R1"
    {
        // The server is made, used and destroyed on this thread.
        m_thread.reset(QThread::create([this, fill] {
            cloud::Server server;
            server.store.transaction([&](Tx &tx) {
                const QString owner = cloud::addPerson(tx, {.id = {}, .fullName = "Asha", .phone = "919000000001"});
                cloud::addRestaurant(tx, owner, {.id = "R1", .name = "Cafe", .country = "IN"});
                m_tokens = server.services.sessions.start(tx, owner);
                fill(tx);
            });
            m_url = server.url();
            // Set last: whoever sees it true also sees the address and the tokens written before
            // it, so these need no lock.
            m_isOpen = true;
            QEventLoop().exec();
        }));
        m_thread->start();
        while (!m_isOpen)
            QThread::msleep(1);
    }
    ~CloudAside()
    {
        // Both are needed: quit() only asks the loop to end, and the thread writes to members of
        // this object.
        m_thread->quit();
        m_thread->wait();
    }
    const QUrl &url() const { return m_url; }
    const AuthTokens &tokens() const { return m_tokens; }

private:
    std::unique_ptr<QThread> m_thread;
    std::atomic<bool> m_isOpen = false;
    QUrl m_url;
    AuthTokens m_tokens;
};
