#pragma once
// Held by the one till that runs for a person. The system lets go of it with the process, however that ends; what is in the
// file means nothing.
#include <QFile>
#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

class RunLock {
public:
    explicit RunLock(const QString &file) : m_file(open(QFile::encodeName(file).constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {}
    ~RunLock() { close(m_file); }
    Q_DISABLE_COPY_MOVE(RunLock)

    // False while another process has it. Where files can't be locked every start is the first.
    bool take() { return flock(m_file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; }

private:
    const int m_file;
};
