#include "Text/ParagraphDocumentModelObject.h"
