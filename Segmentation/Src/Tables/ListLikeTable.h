#pragma once

#include "Tables/TableDocumentModelObject.h"

namespace Velmora {

// Whether a table is really a list: without rules, and in most rows nothing but a marker, such as "3." or a bullet,
// beside a text. The recognizer reads the markers unless the source document has their text; null, or one that isn't
// available, reads nothing, and nothing is a marker then.
bool IsListLikeTable(const CTableDocumentModelObject& table, Corvaine::IRecognizer* recognizer);

}
