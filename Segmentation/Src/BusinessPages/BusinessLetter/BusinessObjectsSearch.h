#pragma once

#include "BusinessPages/BusinessLetter/BusinessObject.h"
#include "BusinessPages/BusinessLetter/LetterBody.h"

namespace Velmora {

// The seals and signatures around the body of a letter; also other objects where the host allows the locating
// classifier. By itself the page tells only of signatures.
CBusinessObjects FindBusinessObjects(const CDocumentModelContext& context, const CLetterBody& body);

}
