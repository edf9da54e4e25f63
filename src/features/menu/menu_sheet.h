#pragma once
// The menu as a spreadsheet, to change prices in and to import again. Imported as it is, it changes nothing.
#include "core/sheets/write_xlsx.h"
#include "features/menu/menu_models.h"

XlsxSheet menuSheet(const Menu &menu);
XlsxSheet menuTemplate();                        // the right columns, with an example
