/*
 * Holds a serial port open to the scale that the settings name, and announces its latest reading
 * or problem through changed(). New settings enter by configure(), which stops what runs and opens
 * the port afresh. Bytes go from hear() through the splitter and the parser to tell(). Timers do
 * the rest: one repeats the request, one reports silence, one drops an old reading, and one opens
 * the port again after fail(). An empty port name means that no scale is set up.
 */
#include "features/hardware/scale_service.h"
#include <QCollator>
#include <QFileInfo>
#include <QtSerialPort/QSerialPort>
#include <QtSerialPort/QSerialPortInfo>
#include <algorithm>

std::shared_ptr<ScaleService> ScaleService::build(Providers &providers)
{
    return std::make_shared<ScaleService>(hardwareSettingsProvider(providers));
}

ScaleService::ScaleService(std::shared_ptr<Live<HardwareSettings>> settings, ScaleTimes times) : m_settings(std::move(settings)), m_port(new QSerialPort)
{
    for (const auto &[timer, time] : {std::pair(&m_reopen, times.toReopen), {&m_ask, times.betweenRequests}, {&m_silence, times.silence}, {&m_fade, times.reading}})
        timer->setInterval(time);
    m_reopen.setSingleShot(true);
    m_fade.setSingleShot(true);
    connect(&m_reopen, &QTimer::timeout, this, &ScaleService::open);
    connect(&m_ask, &QTimer::timeout, this, [this] { m_port->write(m_request); });
    connect(&m_silence, &QTimer::timeout, this, [this] {
        tell({}, "Nothing from the scale on " + m_port->portName() + ". Check it is on, the baud rate, and whether it needs a request.");
    });
    // Passes m_problem on because fail() leaves this timer running: its message has to outlast the
    // reading.
    connect(&m_fade, &QTimer::timeout, this, [this] { tell({}, m_problem); });
    connect(m_port.get(), &QSerialPort::readyRead, this, &ScaleService::hear);
    // Errors of a failed open are not among these three, as open() reports them itself. The queue
    // lets the port finish its signal before fail() closes it.
    connect(m_port.get(), &QSerialPort::errorOccurred, this, [this](QSerialPort::SerialPortError error) {
        if (error == QSerialPort::ResourceError || error == QSerialPort::ReadError || error == QSerialPort::WriteError)
            fail(m_port->portName() + " stopped answering. Is the scale on?");
    }, Qt::QueuedConnection);                // the port is closed then
    const auto follow = [this] { configure(m_settings->valueOr({})); };
    connect(m_settings.get(), &LiveBase::changed, this, follow);
    follow();
}

ScaleService::~ScaleService() = default;

bool ScaleService::isSetUp() const
{
    return !m_port->portName().isEmpty();
}

void ScaleService::configure(const HardwareSettings &settings)
{
    const QString port = settings.scalePort.value_or(QString());
    const QByteArray request = scaleRequestBytes(settings.scaleRequest);
    // A change to other hardware settings leaves the connection alone. After stop() the name is
    // empty, so the next change signal opens the same port again.
    if (port == m_port->portName() && settings.scaleBaud == m_port->baudRate() && request == m_request)
        return;
    // Has to come before the new name is set, as it empties the name.
    stop();
    m_port->setPortName(port);
    m_port->setBaudRate(settings.scaleBaud);
    m_request = request;
    if (isSetUp())
        open();
    emit changed();
}

void ScaleService::stop()
{
    for (QTimer *timer : {&m_reopen, &m_ask, &m_silence, &m_fade})
        timer->stop();
    m_port->close();
    // With no name, fail() ignores an error that was still queued.
    m_port->setPortName({});
    m_lines = {};
    tell({});
}

void ScaleService::open()
{
    const QFileInfo device("/dev/" + m_port->portName());
    // Where no such path exists under /dev, the check is passed over and opening the port decides.
    if (device.exists() && !(device.isReadable() && device.isWritable()))
        return fail(m_port->portName() + " may not be used by you. Ask who looks after this computer to add you to the group “dialout”, then sign in to it again.");
    if (!m_port->open(QIODevice::ReadWrite))
        return fail(m_port->portName() + " could not be opened. Check the cable, the port, and that no other program is using it.");
    // Bytes from before the opening, here and in m_lines, could otherwise join up with new ones
    // into a false weight.
    m_port->clear(QSerialPort::Input);
    m_lines = {};
    m_silence.start();
    if (m_request.isEmpty())
        return;
    m_port->write(m_request);
    m_ask.start();
}

void ScaleService::fail(const QString &problem)
{
    // While a new try is waiting, further errors neither put it off nor replace the first message.
    if (!isSetUp() || m_reopen.isActive())
        return;
    m_port->close();
    m_ask.stop();
    m_silence.stop();
    m_reopen.start();
    tell({}, problem);
}

void ScaleService::hear()
{
    // Bytes that make no weight end the silence too, but m_fade starts again only with a parsed
    // reading.
    m_silence.start();
    for (const QString &line : m_lines.add(m_port->readAll())) {
        if (const auto reading = parseScaleLine(line)) {
            m_fade.start();
            tell(reading);
        }
    }
}

void ScaleService::tell(std::optional<ScaleReading> reading, const QString &problem)
{
    // A scale that repeats the same weight several times a second causes no further signals.
    if (reading == m_reading && problem == m_problem)
        return;
    m_reading = reading;
    m_problem = problem;
    emit changed();
}

QStringList serialPorts()
{
    QStringList names;
    for (const QSerialPortInfo &port : QSerialPortInfo::availablePorts())
        names << port.portName();
    names.removeDuplicates();
    QCollator byNumber;
    // Puts COM2 before COM10.
    byNumber.setNumericMode(true);
    std::ranges::sort(names, byNumber);
    return names;
}

#include "moc_scale_service.cpp"
