#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

}
