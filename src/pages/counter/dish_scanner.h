#pragma once
#include "core/widgets/form_scanner.h"
#include "core/providers.h"

struct HardwareSettings;
struct Menu;

// Hears a dish's barcode also where words are typed. These are typed fast, too, and so are phone numbers: there only the code of a dish
// is one, or 13 digits.
class DishScanner : public FormScanner {
    Q_OBJECT
    QML_ELEMENT
public:
    using FormScanner::FormScanner;

protected:
    void componentComplete() override;
    bool isCode(const QQuickItem &field, const QString &typed) const override;

private:
    std::shared_ptr<Live<Menu>> m_menu;
    std::shared_ptr<Live<HardwareSettings>> m_hardware;
};
