#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// The objects of a filled column that are single lines and doubtful as such: they look like no text, or stand where
// there should be none.
CDocumentModelObjects FindDoubtfulParagraphs(const CTextColumnDocumentModelObject& column, bool allowSmallLines);

}
