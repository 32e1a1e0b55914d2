-- Hero skills that count as inspiration when forces are compared.
{64901, 64902}
