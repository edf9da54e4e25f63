/*
 * Holds the master side of a pseudo-terminal and exchanges raw bytes with whatever opens the other
 * side.
 */
#include "support/virtual_scale.h"
#include <cstdlib>
#include <fcntl.h>
#include <unistd.h>

VirtualScale::VirtualScale() : m_scale(posix_openpt(O_RDWR | O_NOCTTY | O_NONBLOCK))
{
    if (m_scale < 0 || grantpt(m_scale) || unlockpt(m_scale))
        qFatal("There is no pseudo-terminal");
    // "/dev/pts/3" becomes "pts/3".
    m_port = QString::fromLocal8Bit(ptsname(m_scale)).mid(int(strlen("/dev/")));
}

VirtualScale::~VirtualScale()
{
    unplug();
}

void VirtualScale::say(const QByteArray &bytes)
{
    if (write(m_scale, bytes.constData(), size_t(bytes.size())) != bytes.size())
        qFatal("The scale's port takes nothing");
}

QByteArray VirtualScale::heard()
{
    char bytes[256];
    const ssize_t count = read(m_scale, bytes, sizeof bytes);
    // With nothing waiting, the non-blocking read returns -1, which becomes an empty array.
    return {bytes, std::max<qsizetype>(count, 0)};
}

void VirtualScale::unplug()
{
    // The -1 makes a second call, such as the destructor's, harmless.
    if (m_scale >= 0)
        close(std::exchange(m_scale, -1));
}
