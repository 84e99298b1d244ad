#include "Text/Test/TextLines.h"
