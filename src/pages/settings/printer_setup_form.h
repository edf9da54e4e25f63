#pragma once
// How a printer is reached, what it prints and on which paper, as somebody fills it in.
#include "pages/settings/kot_stations_form.h"

// Asks for a new printer, or shows this one to be changed, and saves it. There is only one bill printer: who adds another one
// changes that. Nothing when the person cancels. `stations`: whose KOTs a new one is wanted for.
Task<std::optional<PrinterConfig>> showPrinterForm(const QObject *page, QString restaurantId, std::optional<PrinterConfig> printer, PrinterRole role,
                                                   std::optional<StationIds> stations = {});

QString printerKindHere(Providers &providers, PrinterKind kind);

class PrinterSetupForm : public KotStationsForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QVariant kinds READ kinds CONSTANT FINAL)                     // value, text
    Q_PROPERTY(int kind READ kind WRITE setKind NOTIFY changed FINAL)
    Q_PROPERTY(bool isTyped READ isTyped NOTIFY changed FINAL)               // its address; other printers are picked
    Q_PROPERTY(QString address READ address WRITE setAddress NOTIFY changed FINAL)
    Q_PROPERTY(QString addressError READ addressError NOTIFY changed FINAL)  // the problem, if it lies there
    Q_PROPERTY(QVariant choices READ choices NOTIFY changed FINAL)           // value, text; help, icon, tag, group
    Q_PROPERTY(QString choicesText READ choicesText NOTIFY changed FINAL)    // what they are
    Q_PROPERTY(QString picked READ picked WRITE pick NOTIFY changed FINAL)
    Q_PROPERTY(bool looking MEMBER m_looking NOTIFY changed FINAL)           // for choices
    Q_PROPERTY(bool bluetoothIsOff MEMBER m_isBluetoothOff NOTIFY changed FINAL)     // while one such printer is looked for
    Q_PROPERTY(QString noChoice READ noChoice NOTIFY changed FINAL)          // why there is none

    Q_PROPERTY(int paper READ paper WRITE setPaper NOTIFY changed FINAL)     // mm
    Q_PROPERTY(bool autoCut READ autoCut WRITE setAutoCut NOTIFY changed FINAL)
    Q_PROPERTY(bool printsQr READ printsQr CONSTANT FINAL)
    Q_PROPERTY(bool nativeQr READ nativeQr WRITE setNativeQr NOTIFY changed FINAL)
public:
    explicit PrinterSetupForm(PrinterFormRules rules);

    QVariantList kinds() const;
    int kind() const { return int(m_form.kind); }
    void setKind(int kind);
    bool isTyped() const { return m_form.kind == PrinterKind::Network; }
    QString address() const { return m_form.address; }
    void setAddress(const QString &address);
    QString addressError() const;
    QVariantList choices() const;
    QString choicesText() const { return m_form.kind == PrinterKind::Bluetooth ? "Paired Bluetooth devices" : "Printers installed on this device"; }
    QString picked() const { return m_form.picked.value_or(QString()); }
    void pick(const QString &address);
    QString noChoice() const;
    Q_INVOKABLE void look();
    Q_INVOKABLE void turnOnBluetooth();

    int paper() const { return m_form.paperMm; }
    void setPaper(int mm);
    bool autoCut() const { return m_form.autoCut; }
    void setAutoCut(bool on);
    bool printsQr() const { return m_rules.role != PrinterRole::Kot; }
    bool nativeQr() const { return m_form.nativeQr; }
    void setNativeQr(bool on);

protected:
    void start() override;
    QString allStationsText() const override { return m_rules.allStationsText(); }
    QVariant answer() const override;

private:
    static Task<> findChoices(QPointer<PrinterSetupForm> self, int search);
    static Task<> turnOn(QPointer<PrinterSetupForm> self);

    bool m_keepsAutoCut;                     // as chosen, whatever the paper
    QList<PrinterChoice> m_choices;
    int m_search = 0;                        // the latest one
    bool m_looking = false, m_isBluetoothOff = false;
};
