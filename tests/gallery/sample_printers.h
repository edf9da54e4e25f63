#pragma once
// Connects this till to a few printers, one of which is switched off:  onOpened: page => printers.connectTo(page)
#include "support/printer/virtual_printer.h"

class SamplePrinters : public QObject {
    Q_OBJECT
public:
    using QObject::QObject;
    Q_INVOKABLE void connectTo(QObject *page);   // of settings; that of the printers shows what is wrong when this returns

private:
    VirtualPrinter m_counter;
};
