#include "windows/dialogs/dialog_form.h"
#include "moc_dialog_form.cpp"
