/*
 * Both ends of the start: the till's prepare() puts the port into the arguments and the token into
 * the environment, and the new process gets them back with read().
 */
#include "features/hardware/display_start.h"
#include <QProcess>
#include <algorithm>

static const QString portArgument = QStringLiteral("--display-port="), tokenArgument = QStringLiteral("--display-token=");
static constexpr auto tokenVariable = "TILLORA_DISPLAY_TOKEN";

void DisplayStart::prepare(QProcess &process) const
{
    // Begins with a copy of the till's own environment, because the one that is set replaces the
    // whole of it.
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert(tokenVariable, token);
    process.setProcessEnvironment(environment);
    process.setArguments({"--customer-display", portArgument + QString::number(port)});
}

static QString valueOf(const QString &name, const QStringList &arguments)
{
    const auto found = std::ranges::find_if(arguments, [&](const QString &argument) { return argument.startsWith(name); });
    return found == arguments.end() ? QString() : found->mid(name.size());
}

std::optional<DisplayStart> DisplayStart::read(const QStringList &arguments)
{
    // A missing port, a word or a number above 65535 all become 0, which counts as missing below.
    const quint16 port = valueOf(portArgument, arguments).toUShort();
    // The argument is used only where the variable isn't set; one that is set but empty yields
    // nothing.
    const QString token = qEnvironmentVariable(tokenVariable, valueOf(tokenArgument, arguments));
    return port && !token.isEmpty() ? std::optional(DisplayStart{port, token}) : std::nullopt;
}
