#pragma once
// A till with the demo restaurant: its cloud account runs in the same process, and the owner is signed in.
#include "app/till.h"
#include "cloud/demo/demo.h"
#include "cloud/server.h"
#include <QTemporaryDir>

class SecureStore;

class DemoTill {
    std::shared_ptr<cloud::Server> m_cloud;

public:
    DemoTill();
    explicit DemoTill(const DemoTill *first);   // a second device beside it, with the same account
    ~DemoTill();

    void signIn() { signIn(demo.ownerId); }
    void signIn(const QString &personId);
    void restart();   // the same device, as after closing the program
    Till &till() { return *m_till; }

    cloud::Server &cloud;
    cloud::Demo demo;

private:
    QTemporaryDir m_folder;
    std::shared_ptr<SecureStore> m_keyring;   // outlasts the program, as a real one does
    std::optional<Till> m_till;
};
