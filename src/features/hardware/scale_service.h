#pragma once
// The weighing scale that is wired to this device, by the port that the hardware settings name. What goes wrong with it stands in
// `problem`, and it is tried again for as long as it is set up.
#include "features/hardware/hardware_settings.h"
#include "features/hardware/scale_reading.h"
#include <QTimer>

class QSerialPort;

struct ScaleTimes {                          // in milliseconds
    int betweenRequests = 300;
    int toReopen = 3000;                     // a port that failed
    int silence = 5000;                      // after which the person is told
    int reading = 2000;                      // for which one holds
};

class ScaleService : public QObject {
    Q_OBJECT
public:
    static std::shared_ptr<ScaleService> build(Providers &providers);
    explicit ScaleService(std::shared_ptr<Live<HardwareSettings>> settings, ScaleTimes times = {});
    ~ScaleService() override;

    bool isSetUp() const;
    const std::optional<ScaleReading> &reading() const { return m_reading; }
    const QString &problem() const { return m_problem; }   // empty: none
    void stop();

signals:
    void changed();

private:
    void configure(const HardwareSettings &settings);
    void open();
    void hear();
    void fail(const QString &problem);       // and try again in a while
    void tell(std::optional<ScaleReading> reading, const QString &problem = {});

    std::shared_ptr<Live<HardwareSettings>> m_settings;
    const std::unique_ptr<QSerialPort> m_port;
    QByteArray m_request;
    ScaleLineSplitter m_lines;
    std::optional<ScaleReading> m_reading;
    QString m_problem;
    QTimer m_reopen, m_ask, m_silence, m_fade;
};

QStringList serialPorts();                   // that this device has
