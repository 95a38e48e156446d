/*
 * Supplies the default usability test, which looks only at the item's validity.
 */
#include "client/ui/items/BasicISDP.h"

#include "client/ui/items/ItemSelectorUtils.h"

bool BasicISDP::CanUse(const Item& item) const { return ItemSelectorUtils::IsValid(item); }
