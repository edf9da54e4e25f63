#include "pages/dialogs/dialog_form.h"
#include "moc_dialog_form.cpp"
