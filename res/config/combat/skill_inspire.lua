-- Hero skills that count as inspiration when forces are compared.
{10003}
