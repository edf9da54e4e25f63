#pragma once
// The desktop's keyring, which people unlock by logging in. A till that logs in by itself may find it locked.
#include "core/storage/secure_store.h"

namespace QKeychain {
class Job;
}

class Keyring : public SecureStore {
public:
    static bool isThere();

    Task<std::optional<QString>> read(QString key) override;
    Task<> write(QString key, QString value) override;
    Task<> remove(QString key) override;
    bool isLasting() const override { return true; }

private:
    Task<bool> run(QKeychain::Job &job, const QString &key);   // false: there is no such entry

    bool m_refused = false;
};
