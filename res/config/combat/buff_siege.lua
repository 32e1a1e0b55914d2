-- Effects on soldiers that fight under siege.
{100020}
