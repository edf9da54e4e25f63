#pragma once
// Where secrets are kept: the keyring of the signed-in person, or the memory of a session without one.
#include "core/async/task.h"
#include <QString>
#include <map>
#include <memory>
#include <optional>

class Providers;

class SecureStore {
public:
    virtual ~SecureStore() = default;
    static std::shared_ptr<SecureStore> build(Providers &providers);   // the platform's

    // Nothing when there is no such entry. Throws StorageException when the keyring can't say: locked, or not there.
    virtual Task<std::optional<QString>> read(QString key) = 0;
    virtual Task<> write(QString key, QString value) = 0;
    virtual Task<> remove(QString key) = 0;

    // Whether what is written is still there after a restart.
    virtual bool isLasting() const = 0;
};

class MemorySecureStore : public SecureStore {
public:
    Task<std::optional<QString>> read(QString key) override;
    Task<> write(QString key, QString value) override;
    Task<> remove(QString key) override;
    bool isLasting() const override { return false; }

private:
    std::map<QString, QString> m_entries;
};
