#include "features/hardware/display_start.h"
#include <QProcess>
#include <algorithm>

static const QString portArgument = QStringLiteral("--display-port=");
static constexpr auto tokenVariable = "TILLORA_DISPLAY_TOKEN";

void DisplayStart::prepare(QProcess &process) const
{
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert(tokenVariable, token);
    process.setProcessEnvironment(environment);
    process.setArguments({"--customer-display", portArgument + QString::number(port)});
}

std::optional<DisplayStart> DisplayStart::read(const QStringList &arguments)
{
    const auto found = std::ranges::find_if(arguments, [](const QString &argument) { return argument.startsWith(portArgument); });
    const quint16 port = found == arguments.end() ? 0 : found->mid(portArgument.size()).toUShort();
    const QString token = qEnvironmentVariable(tokenVariable);
    return port && !token.isEmpty() ? std::optional(DisplayStart{port, token}) : std::nullopt;
}
